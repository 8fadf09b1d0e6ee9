/**
 * The tests' process, with it the sandbox, and the browser count from one Saturday, whatever today is: the
 * sample data change with the weekday, and tests count on what they say then.
 */
const SATURDAY = '2027-01-09T10:00:00+03:30';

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

export const dayShift = Date.parse(SATURDAY) - Date.now();
moveClock(dayShift);
