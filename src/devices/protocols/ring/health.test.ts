/*
 * Runs the upload of ring readings against a pretend server, with the session, HTTP sending and
 * cipher replaced, and checks the records made from a history. The upload tests follow the journal
 * in the store and the file beside it through interruptions, refusals, false receipts and changes
 * of user. The later tests call ringHealthRecords directly to check times, values and time zones.
 * Stored keys and files are cleared before each test, since the upload resumes from them.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { HttpFailure } from '#/backend/http/client';
import { fromBase64, toBase64 } from '#/platform/base64';
import { files } from '#/platform/files';
import { asyncStore } from '#/platform/kv';
import { type RingHealthRecord, ringHealthRecords } from './healthRecords';
import { syncRingHealth } from './healthUpload';
import type { RingHistoryRecord } from './history';
import { mergeRingHistory } from './mergeHistory';
import { ringHistory, ringRecord } from './records.fixture';

/**
 * Hoisted because vi.mock is moved above the imports, and its factories need this object by then.
 */
const server = vi.hoisted(() => ({
  token: 'token' as string | null,
  batches: [] as { external_id: string }[][],
  answer: (records: { external_id: string }[]): number | string => records.length,
}));

vi.mock('#/backend/session/authSession', () => ({ getStoredAuthToken: async () => server.token }));
// The rest of the module stays real, so the HttpFailure thrown here is the same class the upload
// imports.
vi.mock('#/backend/http/client', async (original) => ({
  ...(await original<object>()),
  sendHttp: async ({ json }: { json: { records: { external_id: string }[] } }) => {
    // Answered first and recorded afterwards: a batch whose answer throws never gets into batches,
    // so sizes() leaves out refused ones.
    const accepted = server.answer(json.records);
    server.batches.push(json.records);
    return { data: { data: { accepted } } };
  },
}));
// No real encryption, but enough to hide the plain text in files. The slice takes off the six
// characters of "xenc1:".
vi.mock('#/platform/cipher', () => ({
  openTextCipher: async () => ({
    encrypt: async (text: string) => `xenc1:${toBase64(new TextEncoder().encode(text))}`,
    decrypt: async (text: string) => new TextDecoder().decode(fromBase64(text.slice(6))),
  }),
}));

const KEY = 'xelto:ring:3:cloud:AB:CD';
/**
 * 41423a4344 is the device id AB:CD in hex, byte by byte.
 */
const FILE = '.xelto-ring-health-3-41423a4344-';

beforeEach(async () => {
  // Time stands still at noon on 10 May, local time. Timers stay real, so waiting code still runs.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 4, 10, 12) });
  Object.assign(server, { token: 'token', batches: [], answer: (all: unknown[]) => all.length });
  for (const key of [KEY, `${KEY}:ack`, `${KEY}:days`]) await asyncStore.remove(key);
  await files.remove(files.documents ?? '');
});
afterEach(() => void vi.useRealTimers());

/**
 * A day has 288 slots of five minutes. The first ones get the value and the others stay zero,
 * which makes no reading, so a count of 250 yields 250 records.
 */
const pulse = (date: string, count: number, value = 60): RingHistoryRecord =>
  ringRecord(`heart_rate:${date}`, { heartRates: Array(288).fill(0).fill(value, 0, count) });

const history = (syncedAt: string, ...records: RingHistoryRecord[]) =>
  ringHistory(syncedAt, records, { deviceId: 'AB:CD' });

const sync = (of: ReturnType<typeof history>, isCurrent = () => true) =>
  syncRingHealth(3, of, isCurrent);
const sizes = () => server.batches.map((batch) => batch.length);
const refuse = (status: number) => {
  throw new HttpFailure(
    'no',
    'ERR',
    { method: 'POST', url: '' },
    { status, headers: {}, data: '' },
  );
};
/**
 * Turns success into 'none' and an error into its message, so both can be compared in one
 * expectation.
 */
const failure = (work: Promise<unknown>) =>
  work.then(
    () => 'none',
    (error) => error.message,
  );

const FIRST = history('2024-05-10T12:34:56.789Z', pulse('2024-05-09', 250));

it('goes on where it was interrupted', async () => {
  // The first batch is accepted and the second meets a 503, which leaves the cursor at 100.
  server.answer = (records) => (server.batches.length === 1 ? refuse(503) : records.length);
  expect(await failure(sync(FIRST))).toBe('no');
  const [name = ''] = await files.list(files.documents ?? '');
  expect(name).toBe(`${FILE}20240510123456789.json`);
  // Nobody else can read what the ring has measured.
  expect(await files.readText(`${files.documents}/${name}`)).not.toContain('heart_rate');

  // After an update of the app its folder has another name.
  const journal = JSON.parse((await asyncStore.get(KEY)) ?? '');
  expect(journal).toMatchObject({ revision: FIRST.syncedAt, cursor: 100 });
  // The folder in the stored path no longer exists, so the upload has to find the file by its
  // name.
  await asyncStore.set(KEY, JSON.stringify({ ...journal, file: `file:///old/${name}` }));

  server.answer = (records) => records.length;
  await sync(FIRST);
  // The first 100 come from the interrupted run. Starting over would have shown a second batch
  // from the beginning.
  expect(sizes()).toEqual([100, 100, 50]);
  expect(new Set(server.batches.flat().map((each) => each.external_id)).size).toBe(250);
  expect(await files.list(files.documents ?? '')).toEqual([]);
  // With everything acknowledged, the same history sends nothing more.
  await sync(FIRST);
  expect(server.batches).toHaveLength(3);
});

it('sends only the days that have changed since', async () => {
  await sync(FIRST);
  server.batches = [];
  const later = (syncedAt: string, ...records: RingHistoryRecord[]) =>
    // Read again, the same day has a new time of reading.
    history(syncedAt, ...records.map((each) => ({ ...each, receivedAt: syncedAt })));
  const today = pulse('2024-05-10', 20);
  await sync(later('2024-05-10T13:00:00.000Z', pulse('2024-05-09', 250), today));
  // The day before was read again with the same values, so just the 20 readings of the new day go
  // out.
  expect(sizes()).toEqual([20]);
  await sync(later('2024-05-10T14:00:00.000Z', pulse('2024-05-09', 250), today));
  expect(sizes()).toEqual([20]);
  await sync(later('2024-05-10T15:00:00.000Z', pulse('2024-05-09', 30, 61), today));
  // One changed day is sent again with all its 30 readings, while today stays out.
  expect(sizes()).toEqual([20, 30]);
});

// The journal outlives the file it points to. Nothing had been accepted yet, so the file is made
// again and all 250 readings are sent.
it.each(['missing', 'damaged'])('starts anew when what it was sending is %s', async (state) => {
  server.answer = () => refuse(503);
  await failure(sync(FIRST));
  const [name = ''] = await files.list(files.documents ?? '');
  if (state === 'missing') await files.remove(`${files.documents}/${name}`);
  else await files.writeText(`${files.documents}/${name}`, '[{');
  server.answer = (records) => records.length;
  await sync(FIRST);
  expect(sizes()).toEqual([100, 100, 50]);
});

it('leaves out only the reading that the server refuses', async () => {
  // The reading of 01:00, in the middle of the first batch. Any batch that contains it is refused
  // whole.
  const bad = `pulse:${Date.UTC(2024, 4, 9, 1)}`;
  server.answer = (records) =>
    records.some((each) => each.external_id === bad) ? refuse(422) : records.length;
  await sync(FIRST);
  const taken = server.batches.flat().map((each) => each.external_id);
  // The set and the list have the same size, so no reading was accepted twice while the bad one
  // was being isolated.
  expect(new Set(taken).size).toBe(249);
  expect(taken).toHaveLength(249);
  expect(taken).not.toContain(bad);
});

it('keeps everything when the server refuses whatever it gets', async () => {
  const answer = vi.fn(() => refuse(400));
  server.answer = answer;
  expect(await failure(sync(FIRST))).toBe('no');
  // If every request is refused, the fault isn't in single readings. The upload gives up early
  // instead of trying all 250 one at a time, and the cursor stays at 0.
  expect(answer.mock.calls.length).toBeLessThan(20);
  expect(JSON.parse((await asyncStore.get(KEY)) ?? '').cursor).toBe(0);
});

it('believes only an exact receipt', async () => {
  // A receipt that is one short doesn't move the cursor, so the batch counts as unsent.
  server.answer = (records) => records.length - 1;
  expect(await failure(sync(FIRST))).toBe('RING_RECEIPT_INVALID');
  expect(JSON.parse((await asyncStore.get(KEY)) ?? '').cursor).toBe(0);
  // The number may come as a string, as long as it matches.
  server.answer = (records) => String(records.length);
  expect(await failure(sync(FIRST))).toBe('none');
});

it('stops when the user changes', async () => {
  server.answer = (records) => {
    // The token changes while the first batch is being answered, so that batch is the last to go
    // out under the old user.
    server.token = 'other';
    return records.length;
  };
  expect(await failure(sync(FIRST))).toBe('RING_ACCOUNT_CHANGED');
  expect(sizes()).toEqual([100]);
  // Neither a caller that is no longer current nor a missing token lets another batch out.
  expect(await failure(sync(FIRST, () => false))).toBe('RING_ACCOUNT_CHANGED');
  server.token = null;
  expect(await failure(sync(FIRST))).toBe('RING_ACCOUNT_CHANGED');
  expect(sizes()).toEqual([100]);
});

it('sends one ring’s readings one call after the other', async () => {
  // Run side by side, both calls would send the same batches. The second waits and then finds
  // nothing left.
  await Promise.all([sync(FIRST), sync(FIRST)]);
  expect(sizes()).toEqual([100, 100, 50]);
});

/**
 * A real instant in the phone's zone, unlike the ids below, which hold the wall clock written as
 * UTC.
 */
const local = (day: number, hour: number, minute = 0) =>
  new Date(2024, 4, day, hour, minute).toISOString();
const byId = async (of: ReturnType<typeof history>) =>
  new Map((await ringHealthRecords(of)).map((record) => [record.external_id, record]));

it('says what was measured, when and how', async () => {
  // The three samples of the day all fall at 08:00: quarter 32, hour 8 and half-hour 16.
  const slot = Date.UTC(2024, 4, 10, 8);
  const [year, month, day] = [2024, 5, 10];
  const records = await byId(
    history(
      '2024-05-10T12:00:00.000Z',
      ringRecord('activity:2024-05-10', [
        { year, month, day, timeIndex: 32, steps: 40, distance: 26, calories: 2 },
      ]),
      ringRecord('spo2', { samples: [{ daysAgo: 0, slot: 8, spo2Min: 95, spo2Max: 98 }] }),
      ringRecord('stress:2024-05-10', { intervalMinutes: 30, samples: [{ slot: 16, value: 30 }] }),
      ringRecord('sleep', {
        nights: [
          {
            daysAgo: 0,
            sleepStartMin: -60,
            sleepEndMin: 420,
            stages: [
              { stage: 'deep', durationMin: 420 },
              { stage: 'awake', durationMin: 60 },
            ],
          },
        ],
      }),
    ),
  );
  const shown = (id: string) => {
    const { observations = [], started_at, ended_at } = records.get(id) as RingHealthRecord;
    const values = observations.map(({ metric, aggregation, value }) => [
      metric,
      aggregation,
      value,
    ]);
    return [started_at, ended_at, ...values];
  };
  expect(shown(`distance:${slot}`)).toEqual([
    local(10, 8),
    local(10, 8, 15),
    ['activity.distance', 'total', 26],
  ]);
  expect(shown(`oxygen:${slot}`)).toEqual([
    local(10, 8),
    local(10, 9),
    ['spo2', 'min', 95],
    ['spo2', 'max', 98],
  ]);
  expect(records.get(`stress:${slot}`)?.observations[0]?.metadata).toEqual({ scale: [0, 100] });
  // A night is named after the midnight of the day it ends on, not after its start at 23:00.
  const night = `sleep:${Date.UTC(2024, 4, 10)}`;
  // The 420 minutes of deep sleep in seconds. The waking hour isn't counted, though it lies
  // between start and end.
  expect(shown(night)).toEqual([
    local(9, 23),
    local(10, 7),
    ['sleep.total_duration', 'total', 25_200],
  ]);
  // Stages follow one another from 23:00, so 420 minutes of deep sleep put the waking at 06:00.
  expect(records.get(night)?.sleep_stages?.[1]).toEqual({
    stage: 'awake',
    started_at: local(10, 6),
    ended_at: local(10, 7),
  });
});

it('tells of each day when it was last read', async () => {
  const snapshot = (receivedAt: string, ...days: number[]) => ({
    samples: days.map((daysAgo) => ({ daysAgo, slot: 1, spo2Min: 95, spo2Max: 98 })),
    receivedAt,
  });
  // Read on 9 May, so its days 0 and 1 are 9 and 8 May. In the newer snapshot day 1 is 9 May as
  // well.
  const older = snapshot('2024-05-09T08:00:00.000Z', 0, 1);
  const newer = snapshot('2024-05-10T08:00:00.000Z', 1);
  const records = await ringHealthRecords(
    history(
      '2024-05-10T12:00:00.000Z',
      ringRecord('spo2', newer, { receivedAt: newer.receivedAt }),
      ringRecord('spo2:archive:2024-05-09', older, {
        anchorDay: '2024-05-09',
        receivedAt: older.receivedAt,
      }),
    ),
  );
  // 8 May is known from the older reading alone; for 9 May the newer one wins.
  expect(records.map(({ source_updated_at }) => source_updated_at)).toEqual([
    older.receivedAt,
    newer.receivedAt,
  ]);
});

it('leaves alone what was read in another time zone', async () => {
  const here = Intl.DateTimeFormat().resolvedOptions().timeZone;
  // Whichever zone the tests run in, this one differs from it.
  const there = here === 'Asia/Tehran' ? 'America/Toronto' : 'Asia/Tehran';
  const before = history('2024-05-09T06:30:00.000Z', {
    ...pulse('2024-05-09', 12),
    timezone: there,
    // 10:00 in Tehran.
    receivedAt: '2024-05-09T06:30:00.000Z',
  });
  // Wall-clock times from another zone can't be turned into instants here, so no records are made,
  // and the upload says so.
  expect(await ringHealthRecords(before)).toEqual([]);
  expect(await failure(sync(before))).toBe('RING_NO_RECORDS');

  // The ring tells of the whole day once more.
  const landed = mergeRingHistory(
    before,
    history('2024-05-09T20:00:00.000Z', pulse('2024-05-09', 288)),
  );
  const times = (await ringHealthRecords(landed)).map(({ external_id }) =>
    Number(external_id.slice(6)),
  );
  // The other zone's wall clock at 06:30 UTC, when the ring was last read there: 10:00 in Tehran
  // or 02:30 in Toronto.
  const last = Date.UTC(
    2024,
    4,
    9,
    there === 'Asia/Tehran' ? 10 : 2,
    there === 'Asia/Tehran' ? 0 : 30,
  );
  // Sending starts one slot of five minutes after that reading. Earlier slots were measured under
  // the other zone's clock.
  expect(times[0]).toBe(last + 300_000);
  // Just landed, there is nothing to send, and nothing wrong.
  expect(
    await failure(
      sync(mergeRingHistory(before, history('2024-05-09T21:00:00.000Z', pulse('2024-05-09', 12)))),
    ),
  ).toBe('none');
});
