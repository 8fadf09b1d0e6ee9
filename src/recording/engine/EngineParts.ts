import { type After, after } from '#/platform/after';
import { subscribeAppFront } from '#/platform/appState';
import { type PositionListener, watchPosition } from '#/platform/positionWatch';
import { startSteadyClock } from '#/platform/steadyClock';
import { RecordingStorage, type RecordingStorageClass } from '../storage/RecordingStorage';

/** What the engine needs of the device. */
export interface EngineParts {
  storage: RecordingStorageClass;
  /** Begins anew with every recording; never goes back. */
  startClock(): () => number;
  /** Calls every second until the answer is called. */
  everySecond(run: () => void): () => void;
  after: After;
  watchPosition(listener: PositionListener): () => void;
  onAppFront(listener: () => void): () => void;
}

export const partsOfDevice: EngineParts = {
  storage: RecordingStorage,
  startClock: startSteadyClock,
  everySecond(run) {
    const timer = setInterval(run, 1000);
    return () => clearInterval(timer);
  },
  after,
  watchPosition,
  onAppFront: subscribeAppFront,
};
