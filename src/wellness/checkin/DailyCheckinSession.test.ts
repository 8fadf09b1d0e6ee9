/*
 * Drives a session against a made-up phone and server under a fake clock. Before each test the
 * session has refreshed once, so the day is verified and stored. The tests then cause trouble,
 * slowness or a full phone, or move the clock, and look at the queue, the drafts and what the
 * server accepted.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DailyCheckinSession } from './DailyCheckinSession';
import { answers, createServer, createStorage, OWNER, pass, TEHRAN } from './phone.fixture';
import type { DailyCheckinDay, DailyCheckinDraft } from './types';

const DAY = 86_400_000;

let phone: ReturnType<typeof createStorage>;
let backend: ReturnType<typeof createServer>;
let session: DailyCheckinSession;
let day: DailyCheckinDay;

/**
 * Reads the day when it is called, so after a new refresh it drafts the new day.
 */
const complete = () => ({ ...session.currentDraft(day), answers: answers() });
/**
 * Success becomes the text "undefined", so a missing error shows up as a wrong message.
 */
const failed = (work: Promise<unknown>) => work.then(String, (error) => error.message);

beforeEach(async () => {
  vi.useFakeTimers({ now: new Date('2024-05-04T05:00:00Z') });
  phone = createStorage();
  backend = createServer();
  session = new DailyCheckinSession(OWNER, backend.api, phone);
  day = await session.refresh(TEHRAN);
});
afterEach(() => void vi.useRealTimers());

// Attempt n notes a wait of 2 to the power of n seconds: 256 after the eighth, while the ninth
// would give 512 and is cut to 300. Only a forced flush goes past a wait.
test('failed attempts wait longer and longer, and a press waits for nothing', async () => {
  backend.server.trouble = 401;
  await session.enqueue(complete());
  const waits = [];
  for (let attempt = 0; attempt < 10; attempt += 1) {
    await session.flush(true);
    waits.push(((session.data.pending[0]?.nextAttempt ?? 0) - Date.now()) / 1000);
  }
  expect(waits).toEqual([2, 4, 8, 16, 32, 64, 128, 256, 300, 300]);
  backend.server.trouble = undefined;
  await session.flush();
  expect(session.data.pending).toHaveLength(1);
  await pass(300_000);
  await session.flush();
  expect(session.data.pending).toEqual([]);
});

// Once the clock is set back, the noted time lies a year ahead. No real wait exceeds 300 seconds,
// so isDue lets the entry go at once.
test('a wait that was noted while the clock ran a year ahead is over', async () => {
  backend.server.trouble = 'offline';
  await session.enqueue(complete());
  vi.setSystemTime(Date.now() + 365 * DAY);
  await session.flush();
  vi.setSystemTime(Date.now() - 365 * DAY);
  backend.server.trouble = undefined;
  await session.flush();
  expect(backend.server.accepted).toHaveLength(1);
});

// 409 and 422 block the entry, 200 and 500 put it off. None of them is a general failure, as 401
// would be, so flush goes on to the next day.
test.each([200, 409, 422, 500])('a day that meets with %i holds up no other', async (status) => {
  const { save } = backend.api;
  vi.spyOn(backend.api, 'save').mockImplementation(async (date, payload) => {
    if (date === '2024-05-04') throw Object.assign(new Error('refused'), { status });
    return save(date, payload);
  });
  await session.enqueue(complete());
  await pass(DAY);
  day = await session.refresh(TEHRAN);
  await session.enqueue(complete());
  await session.flush();
  expect([...backend.server.records.keys()]).toEqual(['2024-05-05']);
  expect(session.data.pending.map(({ date }) => date)).toEqual(['2024-05-04']);
});

// The first day is discarded halfway through its save. Its success then removes by request id,
// finds nothing, and leaves the second day in the queue to be sent.
test('what is given up while it is sent doesn’t take another day along', async () => {
  await session.enqueue(complete());
  await pass(DAY);
  day = await session.refresh(TEHRAN);
  await session.enqueue(complete());
  backend.server.slowness = 1000;
  const sending = session.flush();
  await pass(500);
  await session.discardPending('2024-05-04');
  await pass(5000);
  await sending;
  expect([...backend.server.records.keys()]).toEqual(['2024-05-04', '2024-05-05']);
});

// Each row breaks one rule of enqueue. For DAY_CHANGED the clock moves a day on while the draft
// keeps its date.
test.each([
  ['PENDING', 0, {}],
  ['DAY_CHANGED', DAY, {}],
  ['INVALID_INPUT', 0, { hrv: '0' }],
])('%s', async (message, later, change) => {
  if (message === 'PENDING') await session.enqueue(complete());
  const draft = { ...complete(), ...change };
  vi.setSystemTime(Date.now() + later);
  expect(await failed(session.enqueue(draft))).toBe(message);
});

// When the write fails, enqueue puts back what stood in the queue before, here nothing.
test('a check-in that the phone can’t keep isn’t queued', async () => {
  phone.full = true;
  expect(await failed(session.enqueue(complete()))).toBe('full');
  expect(session.data.pending).toEqual([]);
});

test('the check-in comes up by itself once a day, and only for a day that the server named', async () => {
  expect(session.canPrompt(day)).toBe(true);
  const restarted = new DailyCheckinSession(OWNER, backend.api, phone);
  await restarted.restore();
  // The stored day was restored, but verifiedDate stays null until this session has its own answer
  // from the server.
  expect(restarted.canPrompt(day)).toBe(false);
  // 20:31 UTC is 00:01 of the next day in Tehran.
  expect(session.canPrompt(day, new Date('2024-05-04T20:31:00Z'))).toBe(false);
  await session.dismiss(day);
  expect(session.canPrompt(day)).toBe(false);
  // Each dismiss keeps the last 30 days and adds its own, so the 31st new one pushes out the
  // first.
  for (let date = 1; date <= 31; date += 1) {
    await session.dismiss({ ...day, local_date: `2024-06-${String(date).padStart(2, '0')}` });
  }
  expect(session.data.prompted).toHaveLength(31);
  expect(session.data.prompted).not.toContain('2024-05-04');
});

// A write takes the data as it is when it starts, and later callers share the one that waits.
// Forty drafts so need few writes, and the last still carries 39.
test('while a write runs only the newest state waits', async () => {
  const set = vi.spyOn(phone, 'set');
  phone.slowness = 50;
  const writes = Array.from({ length: 40 }, (_, hrv) =>
    session.draft({ ...complete(), hrv: String(hrv) }),
  );
  await pass(500);
  await Promise.all(writes);
  expect(set.mock.calls.length).toBeLessThan(4);
  expect(phone.kept.get(session.key)).toContain('"hrv":"39"');
});

test('drafts of a month ago go, and so does nobody else’s data', async () => {
  await session.draft(complete());
  // The later of today and the draft's day sets the limit, so this draft makes the first one old.
  await session.draft({ ...complete(), date: '2024-06-20' });
  expect(Object.keys(session.data.drafts)).toEqual(['2024-06-20']);
  // What now lies under the key of user 8 was written for OWNER, and restore must not adopt it.
  phone.kept.set('xelto:daily-checkin:v1:8', phone.kept.get(session.key) ?? '');
  const other = new DailyCheckinSession(8, backend.api, phone);
  await other.restore();
  expect(other.data.drafts).toEqual({});
});

test('the draft of a version without some reading opens, and is sent', async () => {
  // currentDraft lays the stored draft over a fresh one, which fills in the missing rhr, and the
  // payload carries it as null.
  const { rhr: _, ...older } = complete();
  await session.draft(older as DailyCheckinDraft);
  await session.enqueue(session.currentDraft(day));
  expect(session.data.pending[0]?.payload.manual_metrics.rhr).toBeNull();
});
