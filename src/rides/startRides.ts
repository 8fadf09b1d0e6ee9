import { subscribeAppReturn } from '#/backend/services/appReturn';
import { isRecordingUnderWay } from '#/backend/services/restartHolds';
import { getState, subscribe } from '#/backend/store/store';
import { whenIdle } from '#/platform/idle';
import { outbox } from './outbox';
import type { RideKind } from './ride';

/**
 * Has the rides of whoever is signed in go on: after a start, when the app is in front again and when
 * the line is back. Their kinds are loaded once there is somebody.
 */
export function startRides(kinds: readonly (() => Promise<RideKind>)[]): () => void {
  const read = () => {
    const { Me, header } = getState();
    return { user: Me?.user?.id, roster: header?.athletes };
  };
  // Android may close the screens and open them again while the script goes on, and its uploads with it.
  let known = read();
  const goOn = () => {
    // Reading a long ride back would disturb the one that is being recorded.
    if (!known.user || isRecordingUnderWay()) return;
    // What can't be read now gets its next chance at the next return.
    const resume = async (load: (typeof kinds)[number]) => outbox.resume(await load());
    for (const load of kinds) resume(load).catch(() => undefined);
  };
  const stops = [
    subscribe(() => {
      const before = known;
      known = read();
      if (known.user !== before.user) outbox.clear();
      // A coach's rides can go once it is known whose coach he is.
      else if (known.roster === before.roster) return;
      whenIdle(goOn);
    }),
    subscribeAppReturn(goOn),
    whenIdle(goOn),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}
