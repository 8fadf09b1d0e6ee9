/**
 * The tests' process, with it the sandbox, and the browser count from one day, whatever today is: the sample
 * data change with the weekday. `DAY=2027-03-21` takes another one.
 */
const day = process.env.DAY ?? '2027-01-09';

/** Sets the clock forward, or back, in the process or page that runs it. */
export function moveClock(milliseconds: number): void {
  const { now } = Date;
  const moved = () => now() + milliseconds;
  globalThis.Date = new Proxy(Date, {
    construct: (date, given, target) =>
      Reflect.construct(date, given.length > 0 ? given : [moved()], target),
    get: (date, name) => (name === 'now' ? moved : Reflect.get(date, name)),
  });
}

export const dayShift = Date.parse(`${day}T10:00:00+03:30`) - Date.now();
moveClock(dayShift);
