/** One line of the report: how many times the reference, measured in the same run. */
export interface Figure {
  name: string;
  ratio: number;
  aim?: string;
}

const RUNS = 15;

/** Milliseconds of the fastest run: other work and the collection of garbage disturbed the others. */
export function fastest(work: () => unknown): number {
  let least = Number.POSITIVE_INFINITY;
  for (let run = 0; run < RUNS; run += 1) {
    const start = performance.now();
    work();
    least = Math.min(least, performance.now() - start);
  }
  return least;
}

/** The same for what ends later. */
export async function fastestAsync(work: () => Promise<unknown>): Promise<number> {
  let least = Number.POSITIVE_INFINITY;
  for (let run = 0; run < RUNS; run += 1) {
    const start = performance.now();
    await work();
    least = Math.min(least, performance.now() - start);
  }
  return least;
}
