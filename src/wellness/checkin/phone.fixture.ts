/*
 * Sets up a phone, a server and an app for tests of the check-in. `createServer` and
 * `createStorage` hold what outlasts an app, so a test can stop one app and start another upon the
 * same two. `startApp` joins them, and `checkIn` fills in and submits the form. Time moves only
 * through `pass` and `finish`, so the test has to switch on fake timers first.
 */
import { vi } from 'vitest';
import { sleep } from '#/platform/sleep';
import type { DailyCheckinApi, DailyCheckinPayload } from './checkinApi';
import { emptyDay, makeDraft } from './checkinModel';
import { payloadOf } from './checkinPayload';
import type { CheckinStorage } from './DailyCheckinSession';
import { createDailyCheckin, emptyView } from './dailyCheckin';
import { readCheckinRecord } from './readCheckin';
import type { DailyCheckinDraft, DailyCheckinRecord, DailyCheckinView } from './types';
import { dateInZone, hourInZone } from './zoneDay';

export const OWNER = 7;
export const TEHRAN = 'Asia/Tehran';
export const LOS_ANGELES = 'America/Los_Angeles';

export const answers = (energy = 3) => ({
  sleep_quality: 4,
  energy,
  muscle_soreness: 2,
  mental_stress: 1,
  illness_or_unusual_pain: false,
});

/**
 * Carries the status and field errors under `response`, where an HTTP client's error has them.
 */
const refused = (status: number, errors = {}) =>
  Object.assign(new Error(`status ${status}`), { response: { status, data: { errors } } });

/** A server that keeps check-ins as the real one does, and fails as told. */
export function createServer() {
  const records = new Map<string, DailyCheckinRecord>();
  const accepted: { date: string; payload: DailyCheckinPayload }[] = [];
  const server = {
    records,
    /** Each save that changed something. */
    accepted,
    /** No network, an answer that gets lost on its way back, or a status that refuses. */
    trouble: undefined as 'offline' | 'lost' | number | undefined,
    /** Milliseconds that an answer takes. */
    slowness: 0,
    /** Where the phone's own clock is wrong. */
    clockError: 0,
    calls: [] as string[],
    // The order of the checks matters. A repeat of the last save is recognised first and gets the
    // kept record back. Take a first save that expected revision 0 and made revision 1: sent
    // again, it would otherwise fail as outdated, since 1 > 0.
    take(date: string, payload: DailyCheckinPayload): DailyCheckinRecord {
      const known = records.get(date);
      const last = accepted.findLast((each) => each.date === date);
      if (known && last?.payload.request_id === payload.request_id) return known;
      // A day without a record counts as revision 0, so a first save passes.
      if ((known?.revision ?? 0) > payload.expected_revision) throw refused(409);
      // A missing value becomes NaN, which isn't above 500, and passes.
      if (Number(payload.manual_metrics.hrv) > 500) {
        throw refused(422, { 'manual_metrics.hrv': ['Not possible'] });
      }
      // Added before the record is made because the new length is its id: the first save gets 1.
      accepted.push({ date, payload });
      const record = readCheckinRecord({
        ...payload,
        id: accepted.length,
        local_date: date,
        revision: (known?.revision ?? 0) + 1,
        status: 'normal',
      });
      if (!record) throw refused(422);
      records.set(date, record);
      return record;
    },
    /** Another phone of the athlete's, which is always connected, saves the day anew. */
    saveElsewhere(date: string, written: Partial<DailyCheckinDraft> = {}): void {
      // Takes the current revision, so the save isn't outdated unless `written` says otherwise. It
      // goes straight to `take`, past any `trouble` set for this phone.
      const revision = records.get(date)?.revision ?? 0;
      const draft = { ...makeDraft(emptyDay(date, TEHRAN)), answers: answers(), revision };
      server.take(date, payloadOf(OWNER, { ...draft, ...written }, new Date().toISOString()));
    },
  };

  // Notes the call even if it fails. Offline and a refusing status stop it before the work, so
  // nothing is saved. With 'lost' the work is done first, so the server has the check-in while the
  // phone sees an error.
  async function answer<T>(call: string, work: () => T): Promise<T> {
    server.calls.push(call);
    const { trouble, slowness } = server;
    if (trouble === 'offline') throw new Error('Network Error');
    if (typeof trouble === 'number') throw refused(trouble);
    const result = work();
    if (slowness) await sleep(slowness);
    if (trouble === 'lost') throw new Error('timeout');
    return result;
  }

  // Shifts only the server's time for `today`; the phone goes on using the faked clock.
  const now = () => new Date(Date.now() + server.clockError);
  const api: DailyCheckinApi = {
    today: (zone) =>
      answer(`today ${zone}`, () => {
        const local_date = dateInZone(zone, now());
        const checkin = records.get(local_date) ?? null;
        // Due from six in the athlete's own zone, as long as that day has no check-in.
        const prompt_due = !checkin && hourInZone(zone, now()) >= 6;
        return { local_date, timezone: zone, prompt_due, prompt_hour: 6, checkin, metrics: {} };
      }),
    save: (date, payload) => answer(`save ${date}`, () => server.take(date, payload)),
    dismiss: () => answer('dismiss', () => undefined),
    history: () => answer('history', () => [...records.values()]),
  };
  return { server, api };
}

/** What the phone keeps; it outlives the app. */
export function createStorage() {
  const kept = new Map<string, string>();
  const storage = {
    kept,
    readFails: false,
    full: false,
    slowness: 0,
    // A key never written reads as null. Parsing gives a new object each time, so readers can't
    // change what is kept.
    async get(key: string): Promise<unknown> {
      if (storage.slowness) await sleep(storage.slowness);
      if (storage.readFails) throw new Error('locked');
      return JSON.parse(kept.get(key) ?? 'null');
    },
    async set(key: string, value: unknown, isRunning = () => true): Promise<void> {
      // Turned into text before the wait, so later changes to `value` don't get into what is
      // stored.
      const text = JSON.stringify(value);
      if (storage.slowness) await sleep(storage.slowness);
      if (storage.full) throw new Error('full');
      // Asked after the wait, so a write still under way when its app stops is dropped without an
      // error.
      if (isRunning()) kept.set(key, text);
    },
  };
  return storage;
}

export const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

/** Lets time pass until the work is done. */
export async function finish(work: Promise<unknown>): Promise<void> {
  // Awaiting the work directly would hang as soon as it slept, because nothing would move the
  // clock. Work of 700 ms ends after two steps, at 1000.
  let isDone = false;
  void work.finally(() => {
    isDone = true;
  });
  await pass();
  while (!isDone) await pass(500);
}

/** The app as it starts upon a phone and a server. */
export function startApp(
  api: DailyCheckinApi,
  storage: ReturnType<typeof createStorage> & Pick<CheckinStorage, 'reread'>,
  owner = OWNER,
) {
  const mayLose = vi.fn(async () => false);
  const onSaved = vi.fn();
  let isRunning = true;
  // The storage's methods read the original object, not this copy, so `full` or `slowness` set
  // after the start still takes effect.
  const checkin = createDailyCheckin({
    owner,
    api,
    // What an app writes that has ended doesn't reach the phone any more.
    storage: {
      ...storage,
      set: (key, value) => storage.set(key, value, () => isRunning),
    },
    mayLose,
    // `app` is declared further down, so this may run only after `createDailyCheckin` has
    // returned.
    onView: (view) => {
      app.view = view;
    },
    onAskedFailure: () => undefined,
    onSaved,
  });
  const app = {
    view: emptyView as DailyCheckinView,
    mayLose,
    onSaved,
    ...checkin,
    // Comes after the spread so that it replaces the check-in's own `stop`, which it calls once
    // writes are cut off.
    stop() {
      isRunning = false;
      checkin.stop();
    },
  };
  // Not awaited, so a test has to let time pass before it relies on the first view.
  void app.actions.refresh();
  return app;
}

/** Opens the form, answers everything and presses "Save". */
export async function checkIn(app: ReturnType<typeof startApp>, energy = 3, change = {}) {
  // The view is read only after opening, since `onView` replaces it. Without a draft, or with a
  // form still pending, this ends quietly and nothing is submitted.
  await app.actions.open();
  const { draft } = app.view;
  if (!draft || app.view.formPending) return;
  app.actions.change({ ...draft, answers: answers(energy), ...change });
  await finish(app.actions.submit());
}
