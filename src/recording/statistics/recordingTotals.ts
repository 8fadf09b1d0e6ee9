/** Slower than that is standing still. */
export const SLOWEST_KMH = 0.5;

/** The plain mean of what was observed: records without a valid value don't count. */
export function observedMean<Field extends string>(
  records: readonly { readonly [Key in Field]?: unknown }[],
  field: Field,
): number | null {
  let sum = 0;
  let count = 0;
  for (const { [field]: value } of records) {
    if (typeof value !== 'number' || !Number.isFinite(value) || value < 0) continue;
    sum += value;
    count += 1;
  }
  return count ? sum / count : null;
}

interface TimedSample {
  t: number;
  speed?: number | null;
  movingTime?: number | null;
  distance?: number | null;
}

/** The totals of a recording, worked out from its speeds where its samples don't carry them. */
export function recordingTotals(samples: readonly TimedSample[]) {
  const last = samples.at(-1);
  let movingTime = 0;
  let distance = 0;
  let before = 0;
  for (const { t, speed } of samples) {
    if (typeof speed === 'number' && speed >= SLOWEST_KMH) {
      const seconds = Math.max(0, t - before);
      movingTime += seconds;
      distance += (speed / 3.6) * seconds;
    }
    before = t;
  }
  return {
    elapsedTime: last?.t ?? 0,
    movingTime: last?.movingTime ?? movingTime,
    distance: last?.distance ?? distance,
  };
}
