import { useEffect, useReducer, useRef } from 'react';
import { isRecordingUnderWay } from '#/backend/services/restartHolds';
import { isAppActive, subscribeAppFront } from '#/platform/appState';
import { isBluetoothAllowed } from '#/platform/bluetooth';
import type {
  GarminConnectionState,
  IgpConnectionState,
  RingConnectionState,
} from '#/shell/chrome/deviceConnections';
import { type DeviceStates, devicesAtWork, devicesThatFailed, nextTask } from './automaticTasks';
import { useAutomaticSyncHeld } from './deviceHub';

const next = (count: number) => count + 1;

/**
 * Syncs each remembered device once, one after the other, when the app starts and whenever it is in
 * front again. Phones let a sync break off behind a locked screen: it goes on then, whoever began it.
 */
export function useDeviceAutoSync(
  owner: number | null,
  enabled: boolean,
  garmin: GarminConnectionState | null,
  igp: IgpConnectionState | null,
  ring: RingConnectionState | null,
): void {
  const states: DeviceStates | null = garmin && igp && ring && { garmin, igp, ring };
  const latest = useRef(states);
  latest.current = states;
  const [round, countRound] = useReducer(next, 0);
  const [, countTask] = useReducer(next, 0);
  const isHeld = useAutomaticSyncHeld();
  const tried = useRef(new Set<string>());
  const isRunning = useRef(false);
  /** The devices whose syncs have outlasted an absence, as far as anybody knows yet. */
  const outlasted = useRef<string[]>([]);

  useEffect(
    () =>
      subscribeAppFront(() => {
        outlasted.current = latest.current ? devicesAtWork(latest.current) : [];
        countRound();
      }),
    [],
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them begins a new round
  useEffect(() => {
    const own = new Set<string>();
    tried.current = own;
    return () => {
      if (tried.current === own) tried.current = new Set();
    };
  }, [owner, enabled, round]);

  // After every change: any of them may free the way for the next device.
  useEffect(() => {
    if (!owner || !enabled || isHeld || !states || isRunning.current || !isAppActive()) return;
    if (isRecordingUnderWay()) return;
    const atWork = devicesAtWork(states);
    for (const key of atWork) tried.current.add(key);
    const failed = devicesThatFailed(states);
    for (const key of outlasted.current) {
      if (!atWork.includes(key) && failed.includes(key)) tried.current.delete(key);
    }
    outlasted.current = outlasted.current.filter((key) => atWork.includes(key));
    const task = nextTask(states, tried.current);
    if (!task) return;
    const own = tried.current.add(task.key);
    isRunning.current = true;
    void (async () => {
      try {
        // To ask is up to a press: the question would come back with each return to the app.
        const isAllowed = await isBluetoothAllowed();
        // Somebody else may be signed in by then.
        if (isAllowed && tried.current === own) await task.run(() => latest.current ?? states);
      } catch {
        // The job tells of its failure; the device has its next turn when the app returns.
      } finally {
        isRunning.current = false;
        countTask();
      }
    })();
  });
}
