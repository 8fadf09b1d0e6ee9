import { vi } from 'vitest';

/** For tests with fake timers: lets time pass until the work has come to an end. */
export async function ended<Result>(work: Promise<Result>): Promise<Result> {
  let open = true;
  const settled = work.finally(() => {
    open = false;
  });
  settled.catch(() => undefined);
  for (let waited = 0; open && waited < 200_000; waited += 100) {
    await vi.advanceTimersByTimeAsync(100);
  }
  if (open) throw new Error('It never ends');
  return settled;
}
