import { afterEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import type { SyncedFitFile } from '#/backend/types';
import { stored } from '#/platform/recordingStore.fixture';
import { fileRides, type RideFile, sendFile } from './fileRides';
import { outbox } from './outbox';

vi.mock('#/platform/recordingStore', () => import('#/platform/recordingStore.fixture'));

afterEach(() => {
  outbox.clear();
  vi.useRealTimers();
});

/** The same numbers for the same seed. */
function randomOf(seed: number): () => number {
  let state = seed * 2_654_435_761;
  return () => {
    state = (Math.imul(state ^ (state >>> 15), 2_246_822_519) + 374_761_393) >>> 0;
    return state / 2 ** 32;
  };
}

const cutOff = () => Object.assign(new ApiError('cut off', '/', {}), { code: 'ERR_NETWORK' });
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

test('every ride becomes one workout, whatever the line, the server and the app do meanwhile', async () => {
  vi.useFakeTimers({ now: Date.UTC(2027, 0, 1) });
  for (let seed = 1; seed <= 150; seed += 1) {
    const random = randomOf(seed);
    const rows: SyncedFitFile[] = [];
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
      const size = Number(form.get('fit_file_size'));
      const row = {
        id: rows.length + 1,
        filename: `${size}.fit`,
        file_size: size,
        status: 'queued',
      };
      const isUseless = goesWrong(0.2);
      rows.push(row as SyncedFitFile);
      const done = isUseless ? { status: 'failed' } : { status: 'processed', workout_id: row.id };
      setTimeout(() => Object.assign(row, done), 20_000 * random());
      const answer = { data: { imports: [{ ...row }] } };
      await new Promise((resolve) => setTimeout(resolve, 10_000 * random()));
      if (goesWrong(0.3)) throw cutOff();
      return answer as never;
    });

    const files = [1, 2, 3].map((size): RideFile => ({ athleteId: 7, name: `${size}.fit`, size }));
    for (const file of files) await sendFile(file, new Uint8Array(file.size));
    for (let step = 0; step < 12; step += 1) {
      await pass(20_000 * random());
      const event = random();
      // The app is ended, and started again some time later.
      if (event < 0.4) {
        outbox.clear();
        await pass(30_000 * random());
      }
      if (event < 0.7) await outbox.resume(fileRides);
    }
    isCalm = true;
    await outbox.resume(fileRides);
    outbox.pushAll();
    await pass(200_000);
    const workouts = rows
      .filter(({ status }) => status === 'processed')
      .map((row) => row.file_size);
    expect([seed, workouts.sort()]).toEqual([seed, [1, 2, 3]]);
    expect([seed, [...stored.keys()].filter((key) => !key.startsWith('done/'))]).toEqual([
      seed,
      [],
    ]);
    outbox.clear();
  }
});
