import { getHttpStatus } from '#/backend/http/errors';
import type { Id, StravaExportStatus } from '#/backend/types';
import { after } from '#/platform/after';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { exportRequest, isUnderWay } from './exportState';

export interface FollowedExport {
  /** What the server said last. */
  state?: StravaExportStatus;
  busy: boolean;
  error: boolean;
}

const PAUSE_MS = 5000;
const MOST_LOOKS = 60;

/** Follows the export of one workout for some five minutes, one request at a time. */
export function followExport(workoutId: Id, show: (shown: FollowedExport) => void) {
  let shown: FollowedExport = { busy: false, error: false };
  let looks = 0;
  let stopped = false;
  let stopTimer: (() => void) | undefined;

  const update = (change: Partial<FollowedExport>) => {
    shown = { ...shown, ...change };
    show(shown);
  };

  async function load(send = false): Promise<void> {
    if (shown.busy || stopped) return;
    stopTimer?.();
    // Where nothing is known yet, the failure is all there is to show.
    update({ busy: true, error: shown.error && !shown.state });
    try {
      const state = await exportRequest(workoutId, send);
      if (stopped) return;
      update({ state, busy: false, error: false });
    } catch (failure) {
      if (stopped || (await leaveEndedSession(failure))) return;
      // Whoever may not see the export isn't told of it either.
      update({ busy: false, error: getHttpStatus(failure) !== 403 });
    }
    const { state, error } = shown;
    if (stopped || error || !state || !isUnderWay(state) || looks >= MOST_LOOKS) return;
    stopTimer = after(PAUSE_MS, () => {
      looks += 1;
      void load();
    });
  }

  void load();
  return {
    load,
    stop(): void {
      stopped = true;
      stopTimer?.();
    },
  };
}
