/**
 * The time of phone, app and sandbox. It stands while the script has something to do or waits for an
 * answer, and moves on to the next timer when it hasn't: half an hour takes as long as the work in it, and
 * a machine that stands still for a second spoils nothing. Loaded before everything else.
 */
interface Timer {
  due: number;
  run: () => void;
  every?: number;
  ref(): Timer;
  unref(): Timer;
}
type Run = (...args: unknown[]) => void;

/** Where phones are taken up. */
export const HOME_ZONE = 'Asia/Tehran';
process.env.TZ = HOME_ZONE;
/** A Saturday morning there. */
const START = Date.UTC(2027, 0, 2, 6, 30);
const RealDate = Date;
const nextTurn = setImmediate;

let time = START;
let timers: Timer[] = [];
let answers = 0;

function add(timer: Timer): Timer {
  const after = timers.findLastIndex(({ due }) => due <= timer.due);
  timers.splice(after + 1, 0, timer);
  return timer;
}
function later(run: () => void, ms: unknown, repeats = false): Timer {
  const wait = Math.max(0, Number(ms) || 0);
  const timer: Timer = { due: time + wait, run, ref: () => timer, unref: () => timer };
  if (repeats) timer.every = Math.max(1, wait);
  return add(timer);
}
const clear = (timer: unknown) => {
  timers = timers.filter((each) => each !== timer);
};

/** `Date` by this clock, as somebody has it whose date is off by so much. */
export const dateOf = (offMs = () => 0): DateConstructor => {
  const told = () => time + offMs();
  return new Proxy(RealDate, {
    construct: (_, given) =>
      given.length > 0 ? Reflect.construct(RealDate, given) : new RealDate(told()),
    apply: () => new RealDate(told()).toString(),
    get: (_, key) => (key === 'now' ? told : Reflect.get(RealDate, key)),
  });
};

Object.assign(globalThis, {
  setTimeout: (run: Run, ms?: number, ...args: unknown[]) => later(() => run(...args), ms),
  setInterval: (run: Run, ms?: number, ...args: unknown[]) => later(() => run(...args), ms, true),
  clearTimeout: clear,
  clearInterval: clear,
  Date: dateOf(),
});
performance.now = () => time - START;

/** For a phone that is taken up: nothing of the one before it goes on. */
export function restartClock(): void {
  time = START;
  timers = [];
}

/** Since the phone was taken up, whatever its user does to the date. */
export const now = (): number => time - START;

/** Work outside the script, such as the server's, for which the clock waits. */
export async function answered<Answer>(work: Promise<Answer>): Promise<Answer> {
  answers += 1;
  try {
    return await work;
  } finally {
    answers -= 1;
  }
}

async function workDone(): Promise<void> {
  do await new Promise<void>((resolve) => void nextTurn(resolve));
  while (answers > 0);
}

/** Lets so much time pass. */
export async function pass(ms: number): Promise<void> {
  const until = time + ms;
  for (;;) {
    await workDone();
    const [next] = timers;
    if (!next || next.due > until) break;
    timers.shift();
    time = Math.max(time, next.due);
    if (next.every !== undefined) add(Object.assign(next, { due: time + next.every }));
    next.run();
  }
  time = until;
}

/** The phone sleeps: what was due meanwhile comes late, and once. */
export const sleepThrough = (ms: number): void => {
  time += ms;
};
