import { afterEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import type { SyncedFitFile } from '#/backend/types';
import { stored } from '#/platform/recordingStore.fixture';
import { fileRides, type RideFile, sendFile } from './fileRides';
import { createOutbox, outbox } from './outbox';

vi.mock('#/platform/recordingStore', () => import('#/platform/recordingStore.fixture'));

afterEach(() => {
  outbox.clear();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** Tabs of a browser, which take turns. */
function stubLocks(): void {
  let turn: Promise<unknown> = Promise.resolve();
  const request = (_: string, work: () => Promise<unknown>) => {
    turn = turn.then(work);
    return turn;
  };
  vi.stubGlobal('navigator', { onLine: true, locks: { request } });
}

/** The same numbers for the same seed. */
function randomOf(seed: number): () => number {
  let state = seed * 2_654_435_761;
  return () => {
    state = (Math.imul(state ^ (state >>> 15), 2_246_822_519) + 374_761_393) >>> 0;
    return state / 2 ** 32;
  };
}

const cutOff = () => Object.assign(new ApiError('cut off', '/', {}), { code: 'ERR_NETWORK' });
const sleep = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

test('every ride becomes one workout, whatever the line, the server and the tabs do meanwhile', async () => {
  vi.useFakeTimers({ now: Date.UTC(2027, 0, 1) });
  stubLocks();
  for (let seed = 1; seed <= 150; seed += 1) {
    const random = randomOf(seed);
    const rows: SyncedFitFile[] = [];
    let uploads = 0;
    let isCalm = false;
    const goesWrong = (share: number) => !isCalm && random() < share;
    stored.clear();
    vi.spyOn(ApiService, 'getSyncedFitFiles').mockImplementation(async () => {
      if (goesWrong(0.3)) throw cutOff();
      return rows.map((row) => ({ ...row }));
    });
    vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockImplementation(async (form) => {
      if (goesWrong(0.2)) throw cutOff();
      if (goesWrong(0.2)) throw new ApiError('no', '/', { status: random() < 0.5 ? 503 : 422 });
      await sleep(40_000 * random());
      const size = Number(form.get('fit_file_size'));
      const row = {
        id: (uploads += 1),
        filename: `${size}.fit`,
        file_size: size,
        status: 'queued',
      };
      const isUseless = goesWrong(0.2);
      const done = isUseless ? { status: 'failed' } : { status: 'processed', workout_id: row.id };
      const workMs = 10_000 * random();
      setTimeout(() => rows.push(row as SyncedFitFile), workMs);
      setTimeout(() => Object.assign(row, done), workMs + 20_000 * random());
      const answer = { data: { imports: [{ ...row }] } };
      if (goesWrong(0.3)) {
        // The phone changes to another line, while the server still works on what it has got.
        await sleep(workMs * random());
        setTimeout(() => void outbox.resume(fileRides), 500);
        throw random() < 0.5 ? cutOff() : new ApiError('gateway', '/', { status: 504 });
      }
      await sleep(workMs);
      return answer as never;
    });

    const files = [1, 2, 3].map((size): RideFile => ({ athleteId: 7, name: `${size}.fit`, size }));
    for (const file of files) await sendFile(file, new Uint8Array(file.size));
    const otherTab = createOutbox();
    for (let step = 0; step < 12; step += 1) {
      await pass(20_000 * random());
      const event = random();
      // The app is ended, and started again some time later.
      if (event < 0.4) {
        outbox.clear();
        await pass(30_000 * random());
      }
      if (event < 0.7) await outbox.resume(fileRides);
      else if (event < 0.8) await otherTab.resume(fileRides);
      else if (event < 0.9) otherTab.pushAll();
    }
    isCalm = true;
    await outbox.resume(fileRides);
    // What the server had got may turn out to be useless only then.
    await pass(200_000);
    outbox.pushAll();
    await pass(600_000);
    const workouts = rows
      .filter(({ status }) => status === 'processed')
      .map((row) => row.file_size);
    expect([seed, workouts.sort()]).toEqual([seed, [1, 2, 3]]);
    expect([seed, [...stored.keys()].filter((key) => !key.startsWith('done/'))]).toEqual([
      seed,
      [],
    ]);
    for (const tab of [outbox, otherTab]) tab.clear();
  }
});
