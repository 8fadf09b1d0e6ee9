/**
 * Runs in the phones' script engine, which interprets what Node compiles, and prints how many times as
 * long as JSON.parse of the same text each task takes there.
 */

import { readWorkoutLine } from '#/notifications/chart/workoutLine';
import { toBase64 } from '#/platform/base64';
import { gzipText } from '#/platform/gzip';
import { streamColumns } from '#/workout/analysis/chart/columns';
import { rideSamples } from '#/workout/analysis/samples/recordings.fixture';
import { sampledWorkout } from '#/workout/analysis/samples/sampledWorkout';

const SIX_HOURS = 21_600;
const MEGABYTE = 1024 * 1024;
const ROUNDS = 12;
/** The engine's clock counts whole milliseconds. */
const SHORTEST_ROUND_MS = 40;

declare const print: (line: string) => void;

// No screen waits: long work never stops to let others have a turn.
Object.assign(globalThis, { performance: { now: () => 0 } });

async function fastest(work: () => unknown): Promise<number> {
  let least = Number.POSITIVE_INFINITY;
  for (let round = 0; round < ROUNDS; round += 1) {
    const start = Date.now();
    let taken = 0;
    let count = 0;
    while (taken < SHORTEST_ROUND_MS) {
      await work();
      count += 1;
      taken = Date.now() - start;
    }
    least = Math.min(least, taken / count);
  }
  return least;
}

async function measure() {
  const text = JSON.stringify({ data: rideSamples(SIX_HOURS) });
  const { data } = JSON.parse(text);
  const read = await fastest(() => JSON.parse(text));
  const samples = sampledWorkout(data);

  const bytes = Uint8Array.from({ length: MEGABYTE }, (_, at) => (at * 7919) >> 3);
  const binary = atob(toBase64(bytes));

  return {
    samples: (await fastest(() => sampledWorkout([...data]))) / read,
    columns: (await fastest(() => streamColumns({ ...samples }, 40))) / read,
    line: (await fastest(() => readWorkoutLine(data, SIX_HOURS))) / read,
    packed: (await fastest(() => gzipText(text))) / read,
    base64: (await fastest(() => toBase64(bytes))) / (await fastest(() => btoa(binary))),
  };
}

export type EngineFigures = Awaited<ReturnType<typeof measure>>;

measure().then(
  (figures) => print(JSON.stringify(figures)),
  (error) => print(String(error?.stack ?? error)),
);
