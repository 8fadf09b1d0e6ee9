/*
 * Plays the daily check-in through from the form to the server's records, with a phone storage and
 * a server that can be made to fail, lag or disagree. The phone and the server are new for each
 * test, but several apps may be started on them within one, as a restart, a second tab or another
 * user. Time is faked and moves on through pass, so work that meets a slowed server or storage is
 * started without await and then given its time. Results are read from the app's view and from
 * what the server has accepted.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { deviceTimezone } from '#/platform/device';
import {
  answers,
  checkIn,
  createServer,
  createStorage,
  LOS_ANGELES,
  OWNER,
  pass,
  startApp,
  TEHRAN,
} from './phone.fixture';
import { storedQueue } from './storedCheckins.fixture';

// The spy keeps the module's real functions and only makes them replaceable, so fly can change the
// zone while the rest of the module works as before.
vi.mock('#/platform/device', { spy: true });

const HOUR = 3_600_000;

/**
 * Set anew before each test, since queued answers left in the storage would otherwise be sent by
 * the next one.
 */
let phone: ReturnType<typeof createStorage>;
let backend: ReturnType<typeof createServer>;
let server: ReturnType<typeof createServer>['server'];
/**
 * Reads phone and backend when called, so a second start within a test is a restart that finds
 * what the first app stored.
 */
const start = () => startApp(backend.api, phone);
const fly = (zone: string) => vi.mocked(deviceTimezone).mockReturnValue(zone);

beforeEach(() => {
  // 05:00 UTC is 08:30 in Tehran, past the hour of the prompt, so a test that sets no other time
  // begins with a check-in due.
  vi.useFakeTimers({ now: new Date('2024-05-04T05:00:00Z') });
  fly(TEHRAN);
  phone = createStorage();
  backend = createServer();
  server = backend.server;
});
afterEach(() => void vi.useRealTimers());

/** The energy that the server has for each day. */
const known = () =>
  Object.fromEntries([...server.records].map(([date, { answers: given }]) => [date, given.energy]));

test('a check-in is saved once, and can be changed', async () => {
  const app = start();
  await pass();
  expect(app.view.today?.local_date).toBe('2024-05-04');
  expect(app.actions.canPrompt()).toBe(true);
  await checkIn(app, 5);
  expect(app.view).toMatchObject({ completed: true, pending: false, busy: false, error: '' });
  // Makes the draft anew from the saved record, and with it takes over revision 1. Without that
  // the second save would expect revision 0 again and clash with the first.
  app.actions.editCompleted();
  const { draft } = app.view;
  if (draft) app.actions.change({ ...draft, answers: answers(2) });
  await app.actions.submit();
  expect(server.accepted.map(({ payload }) => payload.expected_revision)).toEqual([0, 1]);
  expect(known()).toEqual({ '2024-05-04': 2 });
  expect(app.view).toMatchObject({ completed: true, historyState: 'loaded' });
  expect(app.actions.canPrompt()).toBe(false);
});

test('mornings without a network are each answered, and reach their own days', async () => {
  server.trouble = 'offline';
  let app = start();
  await pass();
  await checkIn(app, 1);
  expect(app.view).toMatchObject({ formPending: true, completed: false, formError: 'offline' });

  // A day later a new app has only the storage to know yesterday's answers from. They count as
  // pending, but not as dayPending, since today has none yet.
  await pass(24 * HOUR);
  app.stop();
  app = start();
  await pass();
  expect(app.view).toMatchObject({ pending: true, dayPending: false });
  await checkIn(app, 5);
  expect(app.view.dayPending).toBe(true);

  server.trouble = undefined;
  await app.actions.refresh(true);
  // Each payload goes to the day it was written for, though both are sent on the second morning.
  expect(known()).toEqual({ '2024-05-04': 1, '2024-05-05': 5 });
  expect(app.view).toMatchObject({ pending: false, completed: true });
});

test('what waits survives a storage that answers late, or not at first', async () => {
  server.trouble = 'offline';
  const before = start();
  await pass();
  await checkIn(before, 4);
  before.stop();
  server.trouble = undefined;
  phone.readFails = true;
  const app = start();
  await pass();
  // A failed restore ends the sync before anything is flushed or asked, so the queue is neither
  // sent nor taken for empty.
  expect(app.view.error).toBe('storage');
  phone.readFails = false;
  phone.slowness = 5000;
  // Not awaited, because the slow read ends only when pass moves the clock; awaiting it here would
  // hang. The tick is due since no day has been asked for yet, and no rest applies for the same
  // reason.
  void app.tick();
  await pass(30_000);
  expect(known()).toEqual({ '2024-05-04': 4 });
});

test('what one tab of a browser has queued isn’t written over by another', async () => {
  server.trouble = 'offline';
  const shared = { ...phone, reread: phone.get };
  const [one, other] = [startApp(backend.api, shared), startApp(backend.api, shared)];
  await pass();
  await checkIn(one, 4);
  // Opening also dismisses the prompt, which changes the state of a tab that had restored before
  // the first one queued its answers.
  await other.actions.open();
  await pass();
  one.stop();
  other.stop();
  server.trouble = undefined;
  await pass(10_000);
  // Both tabs are stopped, so this app can only know the answers from the shared storage.
  start();
  await pass();
  expect(known()).toEqual({ '2024-05-04': 4 });
});

test('an answer that got lost on its way doesn’t save twice', async () => {
  const app = start();
  await pass();
  // The phone hears nothing of its save and must go on counting the answers as unsent. Sending
  // them again may not add a second accepted save.
  server.trouble = 'lost';
  await checkIn(app);
  expect(app.view.dayPending).toBe(true);
  server.trouble = undefined;
  await app.actions.refresh(true);
  expect([server.accepted.length, app.view.completed]).toEqual([1, true]);
});

test('answers wait no longer than the network is away', async () => {
  server.trouble = 'offline';
  const app = start();
  await pass();
  await checkIn(app, 4);
  for (let attempt = 0; attempt < 8; attempt += 1) await app.actions.refresh(true);
  server.trouble = undefined;
  // After the failed attempts an ordinary tick leaves the answers waiting, even with the network
  // back. Only retry, which loads urgently, sends them at once.
  await app.tick();
  expect(known()).toEqual({});
  await app.retry();
  expect(known()).toEqual({ '2024-05-04': 4 });
  expect(app.view).toMatchObject({ completed: true, error: '' });
});

test('refused answers go back to the form instead of being thrown away', async () => {
  const app = start();
  await pass();
  await checkIn(app, 4, { hrv: '900' });
  expect(app.view).toMatchObject({ formError: 'invalid', formPending: false, visible: true });
  // The draft keeps the reading as the typed text, while refusedReadings has the number that was
  // sent, so the form can tell a refused value from a corrected one.
  expect(app.view.draft).toMatchObject({ hrv: '900', answers: { energy: 4 } });
  expect(app.view.refusedReadings).toEqual({ hrv: 900 });
  const { draft } = app.view;
  if (draft) app.actions.change({ ...draft, hrv: '90' });
  await app.actions.submit();
  expect(app.view).toMatchObject({ completed: true, formError: '' });
});

test('the server’s version takes the place of a refused one only once it has come', async () => {
  const app = start();
  await pass();
  server.saveElsewhere('2024-05-04', { answers: answers(5) });
  await checkIn(app, 1);
  expect(app.view).toMatchObject({ formError: 'conflict', formPending: true });
  server.trouble = 'offline';
  await app.actions.reloadLatest();
  // reloadLatest asks for the day before it discards anything. Offline that first step fails, and
  // the user's own energy of 1 stays.
  expect(app.view).toMatchObject({ formPending: true, draft: { answers: { energy: 1 } } });
  server.trouble = undefined;
  await app.actions.reloadLatest();
  expect(app.view).toMatchObject({ formPending: false, formError: '', draft: { revision: 1 } });
  expect(app.view.draft?.answers.energy).toBe(5);
});

describe('a day that the server refused, as version 3.14.76 left it on the phone', () => {
  const written = {
    hrv: '600',
    rhr: '48',
    answers: { ...answers(1), illness_or_unusual_pain: true },
  };

  /** Today's answers stand behind those of yesterday, which were refused with this status. */
  async function wake(blockedStatus: number) {
    vi.setSystemTime('2024-05-05T05:00:00Z');
    // Has to be in the storage before the start, since the session restores its queue on the first
    // load.
    phone.kept.set(`xelto:daily-checkin:v1:${OWNER}`, storedQueue(blockedStatus));
    const app = start();
    await pass();
    return app;
  }

  test('is named, holds up nothing, and is sent once it is corrected', async () => {
    const app = await wake(422);
    // Today's answers were sent although the refused ones stand before them in the queue.
    expect(known()).toEqual({ '2024-05-05': 2 });
    expect(app.view).toMatchObject({ refusedDay: '2024-05-04', pending: false, error: '' });

    app.actions.correct('2024-05-04');
    expect(app.view).toMatchObject({ draft: written, formError: 'invalid', formPending: false });
    // The form stays on 2024-05-04 even now, because correct has made it the corrected day, which
    // isStillOpen lets through whatever the clock says. Otherwise show would put today's draft in
    // its place.
    await pass(24 * HOUR);
    const { draft } = app.view;
    if (draft) app.actions.change({ ...draft, hrv: '60' });
    await app.actions.submit();
    expect(app.view).toMatchObject({ completed: true, refusedDay: null });
    // The time of completion is still that of the first answers, not that of the correction two
    // days later.
    expect(server.accepted.at(-1)).toMatchObject({
      date: '2024-05-04',
      payload: { completed_at: '2024-05-04T05:00:00.000Z', answers: written.answers },
    });
  });

  test('shows the server’s version when its own is given up', async () => {
    server.saveElsewhere('2024-05-04', { answers: answers(4) });
    const app = await wake(409);
    app.actions.correct('2024-05-04');
    expect(app.view).toMatchObject({ draft: written, formError: 'conflict', formPending: true });
    // The day isn't today, so its record is looked up in the history. As one is found, the day
    // stays the corrected one and can be submitted again from revision 1.
    await app.actions.reloadLatest();
    expect(app.view).toMatchObject({ refusedDay: null, formError: '', formPending: false });
    expect(app.view.draft).toMatchObject({ date: '2024-05-04', revision: 1, answers: answers(4) });
    await app.actions.submit();
    expect(known()).toEqual({ '2024-05-04': 4, '2024-05-05': 2 });
  });

  test('gives way to today where the server has nothing of it', async () => {
    const app = await wake(422);
    app.actions.correct('2024-05-04');
    // The history has no record of the day, so it stops being the corrected one. At 08:30 the
    // night is over too, and show moves the form to today, whose check-in is already saved.
    await app.actions.reloadLatest();
    expect(app.view).toMatchObject({ refusedDay: null, completed: true });
    expect(app.view.draft).toMatchObject({ date: '2024-05-05', answers: answers(2) });
    expect(known()).toEqual({ '2024-05-05': 2 });
  });
});

test('what was begun here gives way to what another phone has saved', async () => {
  const app = start();
  await pass();
  // Leaves a draft with energy 1 that was begun on revision 0. The save from elsewhere makes
  // revision 1, so the older draft must yield.
  await app.actions.open(1);
  await app.actions.close();
  server.saveElsewhere('2024-05-04', { answers: answers(4) });
  await app.actions.refresh(true);
  await app.actions.open();
  expect(app.view.draft).toMatchObject({ revision: 1, answers: answers(4) });

  // An edit of that very version stays.
  const { draft } = app.view;
  if (draft) app.actions.change({ ...draft, rhr: '51' });
  await app.actions.close();
  await app.actions.open();
  await app.actions.submit();
  expect(server.records.get('2024-05-04')).toMatchObject({
    revision: 2,
    manual_metrics: { rhr: 51 },
  });
});

test('a form that was open at midnight is saved for its day, the one of the next morning isn’t', async () => {
  // 23:58 in Tehran. Four minutes later it is 00:02 of the next day, still before the prompt's
  // hour, so the form keeps counting for 2024-05-04.
  vi.setSystemTime('2024-05-04T20:28:00Z');
  const app = start();
  await pass();
  await app.actions.open();
  await pass(4 * 60_000);
  await app.tick();
  expect(app.view.today?.local_date).toBe('2024-05-05');
  const { draft } = app.view;
  if (draft) app.actions.change({ ...draft, answers: answers(2) });
  await app.actions.submit();
  expect(known()).toEqual({ '2024-05-04': 2 });
  expect(app.view).toMatchObject({ completed: true, formDay: { local_date: '2024-05-04' } });

  // Now it is past 09:00, the next check-in is due, and the form left open changes to an empty
  // draft of the new day.
  await pass(9 * HOUR);
  await app.tick();
  expect(app.view).toMatchObject({ completed: false, draft: { date: '2024-05-05', answers: {} } });
});

test('a new morning never begins with the day before, however slow the line is', async () => {
  const first = start();
  await pass();
  await checkIn(first);
  first.stop();
  await pass(24 * HOUR);
  server.slowness = 15_000;
  const app = start();
  // Far too short for an answer that takes 15 seconds, so today comes from the phone's own clock.
  // Without that step yesterday's stored check-in would pass for today's.
  await pass(100);
  expect(app.view.today).toMatchObject({ local_date: '2024-05-05', checkin: null });
});

test('the day follows the phone to another zone, with and without a network', async () => {
  // 00:30 on 5 May in Tehran, but 14:00 on 4 May in Los Angeles, so the flight takes the phone
  // back a day.
  vi.setSystemTime('2024-05-04T21:00:00Z');
  const app = start();
  await pass();
  expect(app.view.today?.local_date).toBe('2024-05-05');
  fly(LOS_ANGELES);
  server.trouble = 'offline';
  await pass(60_000);
  await app.tick();
  expect(app.view.today).toMatchObject({ local_date: '2024-05-04', timezone: LOS_ANGELES });
  server.trouble = undefined;
  await checkIn(app, 4);
  expect(server.accepted).toMatchObject([
    { date: '2024-05-04', payload: { timezone: LOS_ANGELES } },
  ]);
});

test('an old answer doesn’t undo a save', async () => {
  const app = start();
  await pass();
  // Longer than the minute of rest after an answer; otherwise the unforced refresh would return
  // without asking, and there would be no old answer to arrive late.
  await pass(61_000);
  server.slowness = 10_000;
  void app.actions.refresh();
  await pass(10);
  server.slowness = 0;
  await checkIn(app);
  await pass(20_000);
  expect(app.view).toMatchObject({ completed: true, today: { checkin: { revision: 1 } } });
});

test('a day that couldn’t be loaded is asked for again by itself', async () => {
  const app = start();
  await pass(61_000);
  server.trouble = 500;
  await app.actions.refresh();
  expect(app.view.error).toBe('offline');
  server.trouble = undefined;
  // A failure clears the clock noted with the last answer, which makes the very next tick due.
  await app.tick();
  expect(app.view.error).toBe('');
});

test('the hour of the prompt isn’t missed by a start shortly before it', async () => {
  vi.setSystemTime('2024-05-04T02:29:30Z');
  const app = start();
  await pass();
  expect(app.actions.canPrompt()).toBe(false);
  // It is 05:59:30 at the start. A tick that falls within the minute of rest asks nothing, but the
  // noted clock stays that of before six, so a later tick is still due and asks.
  for (let minute = 0; minute < 3; minute += 1) {
    await pass(59_000);
    await app.tick();
  }
  expect(app.actions.canPrompt()).toBe(true);
});

test('a phone whose clock is a day ahead checks in for the server’s day', async () => {
  server.clockError = -24 * HOUR;
  const app = start();
  await pass();
  // By the phone's clock the form's day is long over, so submit asks the server for the day and
  // saves under the one it names.
  await checkIn(app);
  expect([...server.records.keys()]).toEqual(['2024-05-03']);
});

test('a full phone keeps nobody in the form', async () => {
  phone.full = true;
  const app = start();
  await pass();
  await app.actions.open();
  // Opening tries to note the dismissed prompt, and a failure of that alone isn't shown. The error
  // comes once a draft can't be kept.
  expect(app.view.error).toBe('');
  const { draft } = app.view;
  if (draft) app.actions.change({ ...draft, answers: answers() });
  await pass();
  expect(app.view.error).toBe('storage');
  expect(await app.actions.close()).toBe(false);
  // Holds for one call, so the last close can't owe its success to it: by then the storage takes
  // the draft again.
  app.mayLose.mockResolvedValueOnce(true);
  expect(await app.actions.close()).toBe(true);
  phone.full = false;
  await app.actions.open();
  expect(await app.actions.close()).toBe(true);
  expect(app.view.error).toBe('');
});

test('others hear of each save once, and of none that a start finds', async () => {
  const app = start();
  const other = startApp(backend.api, createStorage());
  await pass();
  await checkIn(app);
  await app.actions.refresh(true);
  expect(app.onSaved).toHaveBeenCalledOnce();
  await other.actions.refresh(true);
  expect(other.onSaved).toHaveBeenCalledOnce();
  // This app meets the saved check-in on its first look, with no earlier answer to compare it
  // with, so it isn't news.
  const later = startApp(backend.api, createStorage());
  await pass();
  expect([later.view.today?.checkin?.revision, later.onSaved.mock.calls.length]).toEqual([1, 0]);
  server.saveElsewhere('2024-05-04');
  // Three looks at the same new revision count once, since only a revision above the one already
  // known is told.
  for (let look = 0; look < 3; look += 1) await app.actions.refresh(true);
  expect(app.onSaved).toHaveBeenCalledTimes(2);
});

test('energy chosen outside the form answers its question', async () => {
  const app = start();
  await pass();
  await app.actions.open(3);
  expect(app.view.draft?.answers).toEqual({ energy: 3 });
  await checkIn(app, 5);
  await app.actions.close();
  // The day has a check-in by now, so the energy passed to open is ignored and the saved 5 stays.
  await app.actions.open(1);
  expect(app.view.draft?.answers.energy).toBe(5);
});

test('at sign-out only unsent answers stay, and only their owner sends them', async () => {
  server.trouble = 'offline';
  const app = start();
  await pass();
  await checkIn(app, 2);
  await app.forgetDay();
  app.stop();
  // The field belongs to the stored day, so its absence shows that the day is gone while the queue
  // remains.
  expect(JSON.stringify([...phone.kept])).not.toContain('prompt_hour');
  server.trouble = undefined;
  // Another owner on the same storage must neither see nor send what the first has left.
  startApp(backend.api, phone, 8);
  await pass();
  expect(known()).toEqual({});
  await pass(5000);
  start();
  await pass(5000);
  expect(server.accepted).toMatchObject([{ payload: { owner_id: 7 } }]);
});
