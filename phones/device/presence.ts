import { now } from './clock.ts';
import type { System } from './system.ts';

/** A phone whose app has nothing to keep it awake goes to sleep soon after it was put away. */
const AWAKE_MS = { android: 1000, ios: 5000 };
/** An event of the radio or a new place gives an iPhone's app some time, and asking gives it more. */
const EVENT_MS = 10_000;
const ASKED_MS = 30_000;

export type Presence = ReturnType<typeof createPresence>;

/** Whether the app is in front, and what it may do while it isn't. */
export function createPresence(system: System, tellScript: (state: string) => void) {
  /** What lies over the app: the lock, another app, or one of Android's own windows. */
  const covers = new Set<string>();
  /** A question of an iPhone's system: the app stays in front, and isn't active. */
  let asked = false;
  /** What keeps an Android phone awake. Only a task keeps the script's timers going as well. */
  const services = new Set<string>();
  let awakeUntil = 0;
  let late: { may: () => boolean; run: () => void }[] = [];
  let back: (() => void)[] = [];

  const inFront = () => covers.size === 0;
  const tellFront = () => tellScript(asked ? 'inactive' : 'active');
  const isAwake = () => inFront() || services.size > 0 || now() < awakeUntil;
  const timersRun = () => (system === 'ios' ? isAwake() : inFront() || services.has('task'));

  function whenever(may: () => boolean, run: () => void): void {
    if (may()) run();
    else late.push({ may, run });
  }
  function catchUp(): void {
    const waiting = late;
    late = [];
    for (const { may, run } of waiting) whenever(may, run);
  }
  function awakeFor(ms: number): void {
    awakeUntil = Math.max(awakeUntil, now() + ms);
    catchUp();
  }

  return {
    inFront,
    timersRun,
    whenAwake: (run: () => void) => whenever(isAwake, run),
    whenTimersRun: (run: () => void) => whenever(timersRun, run),
    /** An iPhone wakes the app with what its radio hears, or with a new place. */
    noteEvent() {
      if (system === 'ios') awakeFor(EVENT_MS);
    },
    cover(by: string) {
      const was = inFront();
      covers.add(by);
      if (!was) return;
      awakeFor(AWAKE_MS[system]);
      tellScript('background');
    },
    uncover(by: string) {
      if (!covers.delete(by) || !inFront()) return;
      tellFront();
      catchUp();
      for (const run of back.splice(0)) run();
    },
    noteQuestion(open: boolean) {
      asked = open;
      if (inFront()) tellFront();
    },
    /** Settles as soon as the app is in front. */
    returned: () =>
      new Promise<void>((resolve) => void (inFront() ? resolve() : back.push(resolve))),
    begin(service: string) {
      if (system === 'ios') return awakeFor(ASKED_MS);
      services.add(service);
      catchUp();
    },
    end(service: string) {
      if (services.delete(service) && !inFront()) awakeFor(AWAKE_MS[system]);
    },
    /** The app was killed. */
    forget() {
      services.clear();
      covers.clear();
      asked = false;
      late = [];
      back = [];
    },
  };
}
