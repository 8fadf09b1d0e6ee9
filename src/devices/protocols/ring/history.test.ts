/*
 * Plays a scripted ring to the history reader and checks what is filed, what is reported as failed
 * and how long replies are awaited. Each request reaches the script's `hear`, which answers
 * through `say`, at once or after a timer. Time is faked, so a test starts a read, moves the clock
 * and only then awaits the result. The later tests need no ring: they merge and sum up records
 * that are built by hand.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { bluetooth } from '#/platform/bluetooth';
import { ringHistorySummary } from './historySummary';
import { mergeRingHistory } from './mergeHistory';
import { makePacket } from './packets';
import { readRingHistory } from './readHistory';
import { ringHistory, ringRecord } from './records.fixture';
import { scriptedRing } from './ring.fixture';
import { createRingTransport } from './transport';

const ACTIVITY = 67;
const HRV = 57;
const STRESS = 55;
const BIG_DATA = 0xbc;

/** Noon, so that no test but one meets midnight. */
const NOON = new Date(2024, 4, 10, 12);

// The date matters as much as the timers: the expected keys count back from 10 May 2024.
beforeEach(() => void vi.useFakeTimers({ now: NOON }));
afterEach(() => void vi.useRealTimers());

type Say = (bytes: ArrayLike<number>) => void;

/**
 * The payload's length goes low byte first, so nine bytes are announced as 9, 0.
 */
const bigData = (id: number, payload: number[]) => [
  BIG_DATA,
  id,
  payload.length & 255,
  payload.length >> 8,
  0,
  0,
  ...payload,
];

/** Has stress on each day and one night, and nothing else. */
function answer(request: Uint8Array, say: Say): void {
  const [command = 0, second = 0] = request;
  if (command === STRESS) {
    say(makePacket(STRESS, [0, 2, 30]));
    // Repeats the day that was asked for. Of the two values after it, the 0 gives no sample and
    // the 40 becomes slot 1.
    say(makePacket(STRESS, [1, second, 0, 40]));
  } else if (command !== BIG_DATA) say(makePacket(command, [255]));
  else if (second === 39) say(bigData(39, [1, 0, 6, 0, 0, 60, 0, 2, 60]));
  else say(bigData(second, []));
}

async function connect(script: Parameters<typeof scriptedRing>[0]) {
  const ring = scriptedRing(script);
  // Not awaited yet: timers on the way to a connection run only once the clock is moved.
  const connecting = bluetooth().connect(ring.id);
  await vi.advanceTimersByTimeAsync(10);
  return { ring, link: await connecting, user: new AbortController() };
}

async function read(script: Parameters<typeof scriptedRing>[0], days?: number) {
  const { ring, link, user } = await connect(script);
  const progress = vi.fn();
  const reading = readRingHistory(link, user.signal, progress, days);
  // Ten minutes of faked time let the items that get no answer time out before the result is
  // awaited.
  await vi.advanceTimersByTimeAsync(600_000);
  return { ring, progress, history: await reading };
}

it('reads each day and what covers several', async () => {
  const { history, progress, ring } = await read({ hear: answer });
  expect(history.failures).toEqual([]);
  // Seven days of four kinds make 28 records, the newest day first; the three that cover several
  // days bring them to 31.
  expect(history.records.map(({ key }) => key)).toEqual([
    ...[10, 9, 8, 7, 6, 5, 4].flatMap((day) =>
      ['heart_rate', 'activity', 'hrv_proxy', 'stress'].map(
        (kind) => `${kind}:2024-05-${String(day).padStart(2, '0')}`,
      ),
    ),
    'sleep',
    'spo2',
    'temperature',
  ]);
  // Index 7 is the fourth kind of the second day, so stress of 9 May. Its anchor is still the day
  // of the read, from which `daysAgo` counts.
  expect(history.records[7]).toMatchObject({
    data: { daysAgo: 1, samples: [{ slot: 1, value: 40 }] },
    anchorDay: '2024-05-10',
  });
  expect(history.records[7]?.packets).toHaveLength(2);
  // An empty reply leaves a text in place of samples, but it is still a record.
  expect(history.records.slice(28).map(({ data }) => data)).toEqual([
    { nights: [expect.objectContaining({ sleepEndMin: 60 })] },
    'NO_SPO2_DATA',
    'NO_TEMPERATURE_DATA',
  ]);
  expect(Object.values(history.deviceInfo)).toEqual(['3.00']);
  expect([progress.mock.calls[0], progress.mock.calls.at(-1)]).toEqual([
    [1, 31],
    [31, 31],
  ]);
  // One request for each item, with no repeats.
  expect(ring.heard).toHaveLength(31);
});

it('goes on after whatever the ring does not give', async () => {
  const { history } = await read(
    {
      bigData: false,
      // Each kind fails in its own way: heart rate gets no reply, HRV gets its command back with
      // the high bit set, and stress begins with packet 1. Only activity is answered properly.
      hear(request, say) {
        if (request[0] === HRV) say(makePacket(HRV | 0x80));
        else if (request[0] === STRESS) say(makePacket(STRESS, [1]));
        else if (request[0] === ACTIVITY) answer(request, say);
      },
    },
    1,
  );
  expect(history.records.map(({ key }) => key)).toEqual(['activity:2024-05-10']);
  // In the order of asking, which shows that no failure keeps the later items from being tried.
  expect(history.failures).toEqual([
    { key: 'heart_rate:2024-05-10', reason: 'timeout' },
    { key: 'hrv_proxy:2024-05-10', reason: 'unsupported' },
    { key: 'stress:2024-05-10', reason: 'invalid_response' },
    ...['sleep', 'spo2', 'temperature'].map((key) => ({ key, reason: 'unsupported' })),
  ]);
});

it('waits for the last frame of a long reply', async () => {
  const night = (daysAgo: number) => bigData(39, [1, daysAgo, 6, 0, 0, 60, 0, 2, 60]);
  const { history } = await read(
    {
      // Frames come at 0, 1100, 2200 and 3500 ms. The third must still count and the fourth, 1300
      // ms after it, must not, so a change to the waiting time has to stay within these bounds.
      hear(request, say) {
        if (request[1] !== 39) return answer(request, say);
        say(night(0));
        setTimeout(() => say(night(1)), 1100);
        setTimeout(() => say(night(2)), 2200);
        setTimeout(() => say(night(3)), 3500);
      },
    },
    1,
  );
  const sleep = history.records.find(({ key }) => key === 'sleep');
  expect(sleep?.data).toHaveProperty('nights.length', 3);
});

it('files every day rightly when midnight comes during the read', async () => {
  // Half a second before midnight, while the stress replies take a whole second: the first
  // question is asked on 10 May and answered on 11 May.
  vi.setSystemTime(new Date(2024, 4, 10, 23, 59, 59, 500));
  const asked: number[] = [];
  const { history } = await read(
    {
      hear(request, say) {
        if (request[0] !== STRESS) return answer(request, say);
        asked.push(request[1] ?? 0);
        // The ring's own day changes before it has answered the first question.
        const isNextDay = asked.length > 1;
        setTimeout(() => {
          say(makePacket(STRESS, [0, 2, 30]));
          say(makePacket(STRESS, [1, request[1] ?? 0, isNextDay ? 50 : 99]));
        }, 1000);
      },
    },
    2,
  );
  // The first answer can't be filed, as "0 days ago" changed its meaning on the way. 10 May is
  // asked for again as 1 and 9 May as 2, so the 99 must not turn up in any stress record.
  expect(asked).toEqual([0, 1, 2]);
  const stress = history.records.filter(({ key }) => key.startsWith('stress'));
  expect(stress.map(({ key }) => key)).toEqual(['stress:2024-05-10', 'stress:2024-05-09']);
  expect(stress[0]).toHaveProperty('data.samples.0.value', 50);
  // What is read after midnight is anchored to the new day.
  expect(history.records.at(-1)?.anchorDay).toBe('2024-05-11');
});

// The ring hangs up on the first request after `items`. With nothing read the whole read rejects;
// with two items it resolves, and the rest are listed as failures.
it.each([
  ['before anything came', 0, 'connection'],
  ['after two items', 2, ['hrv_proxy', 'stress', 'sleep', 'spo2', 'temperature']],
])('keeps what it has when the ring goes %s', async (_, items, outcome) => {
  let heard = 0;
  const ring = scriptedRing({
    hear(request, say) {
      heard += 1;
      if (heard <= items) answer(request, say);
      else ring.hangUp();
    },
  });
  const transport = createRingTransport();
  const connecting = transport.connect(ring.id, vi.fn());
  await vi.advanceTimersByTimeAsync(10);
  const link = await connecting;
  // Both outcomes are turned into one plain value, so that the two rows can share the comparison
  // at the end.
  const reading = link.readHistory().then(
    ({ records, failures }) => {
      expect(records).toHaveLength(items);
      expect(new Set(failures.map(({ reason }) => reason))).toEqual(new Set(['connection']));
      return [failures[0], failures[1], ...failures.slice(-3)].map((each) =>
        each?.key.replace(/:.*/, ''),
      );
    },
    (error) => error.code,
  );
  // Asked for while the first read is still pending, a second must reject without the clock
  // moving, and must not disturb the first.
  await expect(link.readHistory()).rejects.toThrow('connection');
  await vi.advanceTimersByTimeAsync(1000);
  expect(await reading).toEqual(outcome);
});

// Zero, too many and a fraction: the range has to be a whole number within limits.
it.each([0, 31, 2.5])('reads no range of %s days', async (days) => {
  const { link, user } = await connect({});
  await expect(readRingHistory(link, user.signal, undefined, days)).rejects.toThrow(
    'Invalid history range',
  );
});

const SYNC = '2024-05-31T08:00:00.000Z';
/**
 * The stored history is from 10 May and the fresh one from `SYNC`, so ages in the tests below
 * count back from 31 May.
 */
const merged = (
  stored: ReturnType<typeof ringRecord>[],
  fresh: ReturnType<typeof ringRecord>[],
  syncedAt = SYNC,
) =>
  mergeRingHistory(ringHistory('2024-05-10T12:00:00.000Z', stored), ringHistory(syncedAt, fresh))
    .records;

it('keeps a stored day when the ring has nothing of it any more', () => {
  const [pulse, other] = [Array(288).fill(60), Array(288).fill(0)];
  const key = 'heart_rate:2024-05-30';
  const stored = ringRecord(key, { heartRates: pulse });
  for (const data of ['NO_DATA', { heartRates: other }]) {
    // A day full of zeros counts as empty just as "NO_DATA" does, and neither may wipe out stored
    // readings.
    expect(merged([stored], [ringRecord(key, data)])).toEqual([stored]);
  }
  // What was read in part is newer all the same.
  const fresh = ringRecord(key, { heartRates: other.with(100, 70) });
  // One reading in slot 100 is enough for the fresh day to replace the stored one whole; the two
  // are not mixed slot by slot.
  expect(merged([stored], [fresh])).toEqual([fresh]);
});

it('archives what covers several days once a day', () => {
  const night = (anchorDay: string) => ringRecord('sleep', { nights: [anchorDay] }, { anchorDay });
  const [older, newer] = [night('2024-05-29'), night('2024-05-30')];
  // The archive is named after the older record's own anchor day and gives up its raw packets.
  const archive = { ...older, key: 'sleep:archive:2024-05-29', packets: [] };
  expect(merged([older], [newer])).toEqual([newer, archive]);
  // Read again on the same anchor day, the record is replaced and no second archive is made.
  expect(merged([newer, archive], [{ ...newer, packets: [] }])).toEqual([
    { ...newer, packets: [] },
    archive,
  ]);
});

it('drops what is too old', () => {
  const day = (date: string) => ringRecord(`stress:${date}`, { samples: [] });
  const spo2 = ringRecord('spo2:archive:2024-04-30', {}, { anchorDay: '2024-04-30' });
  const stored = [day('2024-04-30'), day('2024-05-01'), day('2024-05-24'), day('2024-05-25'), spo2];
  // Counted from 31 May, 30 April is 31 days back and goes, archive included, while 1 May stays.
  // Packets last for less time: they are gone at 7 days and still there at 6.
  expect(merged(stored, []).map(({ key, packets }) => [key, packets.length])).toEqual([
    ['stress:2024-05-01', 0],
    ['stress:2024-05-24', 0],
    ['stress:2024-05-25', 1],
  ]);
});

it('does not mix two rings', () => {
  const fresh = ringHistory(SYNC, [], { deviceId: 'other' });
  // `toBe` asks for the very same object: the stored history of another ring is left out entirely.
  expect(mergeRingHistory(ringHistory(SYNC, [ringRecord('sleep', {})]), fresh)).toBe(fresh);
});

// Fillers must not reach the text: 0 and 255 are no pulse, null is no HRV value, and the 9 minutes
// awake don't count as sleep. Steps are added up, while the other samples give their lowest and
// highest value.
it.each([
  ['heart_rate:2024-05-10', 'NO_DATA', '—'],
  ['heart_rate:2024-05-10', { heartRates: [0, 255, 61, 48] }, '48–61'],
  ['activity:2024-05-10', [{ steps: 120 }, { steps: 80 }], '200'],
  ['hrv_proxy:2024-05-10', { values: [null, 30, 55] }, '30–55'],
  ['stress:2024-05-10', { samples: [{ value: 20 }, { value: 70 }] }, '20–70'],
  ['spo2', { samples: [{ spo2Min: 93, spo2Max: 98 }] }, '93–98'],
  ['temperature', { samples: [{ celsius: 35 }, { celsius: 36.45 }] }, '35.0–36.5 °C'],
  ['temperature', { samples: [] }, '—'],
  [
    'sleep',
    {
      nights: [
        {
          stages: [
            { stage: 'deep', durationMin: 90 },
            { stage: 'awake', durationMin: 9 },
          ],
        },
      ],
    },
    '90 min',
  ],
])('sums up %s', (key, data, text) => {
  expect(ringHistorySummary(ringRecord(key, data))).toBe(text);
});
