import type { PositionFix, PositionListener } from '#/platform/positionWatch';
import { createDisk } from '../storage/store.fixture';
import { RecordingServiceClass } from './RecordingService';

const DEGREE_M = 6_371_000 * (Math.PI / 180);

/** A phone whose time, storage, timers and satellites do what a test says. */
export function createPhone() {
  const disk = createDisk();
  let timers: { at: number; every?: number; run: () => void }[] = [];
  let watch: PositionListener | null = null;
  const addTimer = (timer: (typeof timers)[number]) => {
    timers.push(timer);
    return () => {
      timers = timers.filter((each) => each !== timer);
    };
  };

  const phone = {
    disk,
    time: 1_700_000_000_000,
    /** Phones stop the timers of scripts behind a locked screen. */
    locked: false,
    /** Location is switched on. */
    located: true,
    front: () => {},

    /** Starts the app; what an earlier one had in memory is gone. */
    launch() {
      timers = [];
      watch = null;
      const storage = disk.storage();
      const engine = new RecordingServiceClass({
        storage,
        startClock: () => () => phone.time,
        everySecond: (run) => addTimer({ at: phone.time + 1000, every: 1000, run }),
        after: (ms, run) => addTimer({ at: phone.time + ms, run }),
        watchPosition(listener) {
          if (!phone.located) throw new Error('location is off');
          watch = listener;
          return () => {
            watch = null;
          };
        },
        onAppFront(listener) {
          phone.front = listener;
          return () => undefined;
        },
      });
      return { engine, storage };
    },

    pass(ms: number) {
      const end = phone.time + ms;
      while (!phone.locked) {
        const next = timers.filter(({ at }) => at <= end).sort((a, b) => a.at - b.at)[0];
        if (!next) break;
        phone.time = Math.max(phone.time, next.at);
        if (next.every) next.at += next.every;
        else timers = timers.filter((each) => each !== next);
        next.run();
      }
      phone.time = end;
    },

    get isWatched() {
      return watch !== null;
    },
    sendFixes: (...fixes: Partial<PositionFix>[]) =>
      watch?.onFixes(fixes.map((fix) => ({ ...phone.fixAt(0), ...fix }))),
    failWatch: () => watch?.onFailure(),

    /** A fix so many metres north of the start. */
    fixAt: (metres: number): PositionFix => ({
      lat: 35 + metres / DEGREE_M,
      lng: 51,
      accuracy: 5,
      alt: 1200,
      speed: null,
      stamp: phone.time,
    }),
  };
  return phone;
}
