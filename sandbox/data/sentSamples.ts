/*
 * Reshapes the stream of a recording to the habits of its device: it drops silent stretches, marks
 * pauses, overwrites the first positions, and can leave out times or turn rows into columns.
 * Without habits the stream passes through unchanged.
 */
import { streamOf } from './statistics.ts';
import type { Recording } from './workouts.ts';

type Sample = Record<string, number | undefined>;

/**
 * The end is not included: a stretch of 10 to 20 covers 10 up to 19.
 */
const isWithin = (at: number, stretches: readonly [number, number][] = []) =>
  stretches.some(([from, to]) => at >= from && at < to);

function columnsOf(samples: readonly Sample[]) {
  const times = samples.map(({ timestamp }) => timestamp ?? 0);
  const names = Object.keys(samples[0] ?? {}).filter((name) => name !== 'timestamp');
  const column = (name: string) =>
    Object.fromEntries(samples.map((sample, at) => [times[at], sample[name]]));
  return { time_stamp: times, ...Object.fromEntries(names.map((name) => [name, column(name)])) };
}

/** The samples of a workout with all that its device makes of them. */
export function sentSamples(recording: Recording) {
  const samples = streamOf(recording);
  const { pauses, silences, lost = 0, columns, timeless } = recording.habits ?? {};
  if (!recording.habits) return samples;
  // Stretches are compared with the index in the full stream, so dropped samples don't shift the
  // pauses after them.
  const sent = samples.flatMap(({ elapsed_time, timestamp, ...values }, at) => {
    if (isWithin(at, silences)) return [];
    return {
      ...(!timeless && { elapsed_time, timestamp }),
      ...values,
      ...(pauses && { paused: isWithin(at, pauses) ? 1 : 0 }),
      ...(at < lost && { position_lat: 180, position_long: 180 }),
    };
  });
  return columns ? columnsOf(sent) : sent;
}
