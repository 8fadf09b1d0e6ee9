import { isFiniteNumber, type Range, rangeOf } from '#/design/kit/plot';

const LOAD_STEP = 50;

/** The axis of training loads: a tick every 50, up to the first one that no load goes beyond. */
export function trainingLoadAxis(values: Iterable<unknown>) {
  const [, most] = rangeOf(values, [0, 0]);
  const count = Math.max(1, Math.ceil(most / LOAD_STEP));
  const ticks = Array.from({ length: count }, (_, at) => (at + 1) * LOAD_STEP);
  return { min: 0, max: count * LOAD_STEP, ticks };
}

const ROUND = [1, 2, 5, 10];

/** The least of the round numbers, times a power of ten, that isn't below the value. */
export function roundStep(value: number, round: readonly number[] = ROUND): number {
  if (!(value > 0 && isFiniteNumber(value))) return 1;
  const magnitude = 10 ** Math.floor(Math.log10(value));
  // A hair's breadth, since 0.3 divided by 0.1 is more than 3.
  const factor = round.find((each) => each * magnitude >= value * (1 - 1e-9)) ?? 10;
  return factor * magnitude;
}

/** Every so many ticks, so that their labels stand `room` apart on the length of the axis. */
export function roomyTicks(ticks: readonly number[], length: number, room = 16): number[] {
  const every = Math.max(1, roundStep((ticks.length * room) / Math.max(1, length)));
  return ticks.filter((_, at) => (at + 1) % every === 0);
}

/** Round values from the last one at or below `low` to the first one at or above `high`. */
export function niceTicks(low: number, high: number, count = 4): number[] {
  const step = roundStep((high - low) / Math.max(1, count));
  const first = Math.floor(low / step + 1e-9);
  const last = Math.max(first + 1, Math.ceil(high / step - 1e-9));
  const places = decimalsOf(step);
  return Array.from({ length: last - first + 1 }, (_, at) =>
    Number(((first + at) * step).toFixed(places)),
  );
}

/** The ends of an axis and two values between them, from the top down. */
export function thirds([low, high]: Range): number[] {
  const third = (high - low) / 3;
  // The ends stay as they are: a hair below 0 would be written as -0.
  return [high, high - third, low + third, low];
}

/** How many decimals tell ticks apart that are a step from each other. */
export const decimalsOf = (step: number): number =>
  step > 0 && step < 1 ? Math.min(10, Math.ceil(-Math.log10(step) - 1e-9)) : 0;

/** The top of an axis of hours whose four quarters are whole multiples of 5 or 15 minutes. */
export function zoneTimeAxisMaximum(totals: Iterable<unknown>): number {
  const [, most] = rangeOf(totals, [0, 0]);
  const quarter = (most * 60 * 1.12) / 4;
  const step = quarter >= 120 ? 15 : 5;
  return (Math.max(1, Math.ceil(quarter / step - 1e-9)) * step * 4) / 60;
}
