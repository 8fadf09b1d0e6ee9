/*
 * Plays long random sequences of saves, restarts, outages, time jumps and zone changes against a
 * simulated phone and server, and checks that nothing is lost, doubled or filed under a wrong day.
 * Each run keeps its own account of which resting heart rates the server may hold by day. When the
 * random part ends, the troubles are lifted, the app gets time to send what waits, and refused
 * days are put right. Only then is the server compared with that account.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { addDays } from '#/locale/serverDay';
import { deviceTimezone } from '#/platform/device';
import {
  answers,
  createServer,
  createStorage,
  finish,
  LOS_ANGELES,
  pass,
  startApp,
  TEHRAN,
} from './phone.fixture';
import { dateInZone, hourInZone } from './zoneDay';

vi.mock('#/platform/device', { spy: true });
afterEach(() => void vi.useRealTimers());

const RUNS = 250;
const EVENTS = 60;
const REFUSED_HRV = '600';

/**
 * Gives repeatable numbers, so a failing run can be replayed from its seed alone. The added 1
 * keeps the state from starting at 0, where the multiplication would hold it for good. Seed 0
 * starts at 1, so the first state is 48271 and next(2) gives 1. The products stay far below 2^53
 * and are therefore exact.
 */
function randomFrom(seed: number) {
  let state = seed + 1;
  return (below: number) => {
    state = (state * 48_271) % 2_147_483_647;
    return state % below;
  };
}

/** The days that a check-in may be about now: before the morning also the one that has just ended. */
const daysNow = (...zones: string[]) =>
  zones.flatMap((zone) => {
    // At 05:59 on 5 May in a zone this gives 5 and 4 May; from 06:00 on only 5 May.
    const day = dateInZone(zone);
    return hourInZone(zone) < 6 ? [day, addDays(day, -1)] : [day];
  });

/** One athlete's days with a phone and a server on which anything may go wrong at any time. */
async function live(seed: number) {
  const next = randomFrom(seed * 7919);
  vi.useFakeTimers({ now: new Date('2024-05-04T03:00:00Z') });
  let zone = TEHRAN;
  vi.mocked(deviceTimezone).mockImplementation(() => zone);
  const phone = createStorage();
  const { server, api } = createServer();
  let app = startApp(api, phone);
  /**
   * By day, the heart rates of the last save that the app took and of those after it of which the
   * athlete never learned the end. No two saves have the same.
   */
  const saved = new Map<string, string[]>();
  // Saves that the app took for a day it should not have offered; the test expects none.
  const told: string[] = [];
  /** The earlier days that were opened to be corrected. */
  const reopened = new Set<string>();
  // Shared by the athlete's saves and those made elsewhere, so a rate identifies one save. An
  // event raises it by at most 1, which keeps a run of 60 events at 80 or below.
  let rhr = 20;

  async function write() {
    const { refusedDay } = app.view;
    if (refusedDay && next(2) === 0) {
      reopened.add(refusedDay);
      app.actions.correct(refusedDay);
    } else await finish(app.actions.open());
    if (app.view.completed) app.actions.editCompleted();
    const { draft, formPending, formError, visible, busy } = app.view;
    if (draft && visible && formError === 'conflict' && next(2) === 0) {
      const reload = app.actions.reloadLatest();
      await finish(reload);
      // The reloaded record takes the place of what was typed here, so the earlier expectation no
      // longer holds.
      if (await reload) saved.delete(draft.date);
      return;
    }
    if (!draft || !visible || formPending || busy) return;
    rhr += 1;
    const text = String(rhr);
    const hrv = next(8) === 0 ? REFUSED_HRV : '';
    app.actions.change({ ...draft, answers: answers(1 + next(5)), rhr: text, hrv });
    if (next(4) === 0) return;
    // An interruption may restart the app, so the instance that was asked is kept for judging the
    // outcome.
    const used = app;
    const submit = app.actions.submit();
    await pass(next(3) * 1500);
    // Up to two interruptions fall between the submit and its end.
    for (let count = next(3); count > 0; count -= 1) await meanwhile[next(meanwhile.length)]?.();
    await finish(submit);
    const { view } = used;
    const isShown = used === app && view.visible && view.draft?.date === draft.date;
    const isTaken = isShown && (view.formPending || view.completed);
    // A taken save replaces the earlier candidates. One with an unknown end is added, as it may or
    // may not have arrived: 21 taken and 22 unknown leaves [21, 22], and 23 taken then leaves
    // [23]. A day without a list stays without one.
    if (isTaken && view.draft?.rhr === text) saved.set(draft.date, [text]);
    else saved.get(draft.date)?.push(text);
    // The zone may have changed since the draft was made, so the days of both zones count.
    const days = [...daysNow(zone, draft.timezone), ...reopened];
    if (isTaken && !days.includes(draft.date)) {
      told.push(`${text} of ${daysNow(zone)} went to ${draft.date}`);
    }
  }

  /** Opens each day that the server refused, until none is left. */
  async function settle(): Promise<boolean> {
    for (let count = 0; count < EVENTS; count += 1) {
      const { refusedDay, error } = app.view;
      if (refusedDay) app.actions.correct(refusedDay);
      else if (error) await finish(app.actions.open());
      else return true;
      const { draft, formError } = app.view;
      if (!draft) return false;
      if (formError === 'conflict') {
        await finish(app.actions.reloadLatest());
        saved.delete(draft.date);
      } else {
        app.actions.change({ ...draft, hrv: '' });
        await finish(app.actions.submit());
        saved.set(draft.date, [draft.rhr]);
      }
      await finish(app.actions.close());
    }
    return false;
  }

  const meanwhile = [
    () => void app.actions.close(),
    () => void app.tick(),
    () => void app.retry(),
    () => void app.actions.refresh(true),
    () => {
      // The new app starts from the same storage, so it knows only what the phone had kept.
      app.stop();
      app = startApp(api, phone);
    },
    () => {
      server.trouble = ([undefined, undefined, 'offline', 'lost', 500, 401] as const)[next(6)];
    },
  ];
  const events = [
    write,
    write,
    write,
    ...meanwhile,
    () => pass(next(60) * 60_000),
    async () => {
      await pass(next(30) * 3_600_000);
      // The app comes back to the front.
      void app.actions.refresh();
      await pass();
    },
    () => {
      if (next(4) > 0) return;
      const date = dateInZone(zone);
      rhr += 1;
      server.saveElsewhere(date, { rhr: String(rhr) });
      // The server now holds this rate, whatever the phone had sent for the day before.
      saved.set(date, [String(rhr)]);
    },
    () => {
      server.slowness = next(3) * 4000;
    },
    () => {
      phone.slowness = next(2) * 2000;
    },
    () => {
      phone.readFails = next(4) === 0;
    },
    () => {
      phone.full = next(5) === 0;
    },
    () => {
      if (next(4) > 0) return;
      zone = zone === TEHRAN ? LOS_ANGELES : TEHRAN;
    },
  ];
  for (let count = 0; count < EVENTS; count += 1) await events[next(events.length)]?.();

  // Faults end here, and the ticks below give waiting saves twenty more minutes to go out.
  Object.assign(server, { trouble: undefined, slowness: 0 });
  Object.assign(phone, { readFails: false, full: false, slowness: 0 });
  await pass(60_000);
  for (let minute = 0; minute < 20; minute += 1) {
    void app.tick();
    await pass(60_000);
  }
  // Read before settle, which submits by itself and would hide a save that was still stuck.
  const { pending } = app.view;
  await finish(app.actions.close());
  const settled = await settle();
  app.stop();
  return { server, saved, told, pending, settled };
}

test('whatever happens in whatever order, each day has its own answers once', async () => {
  for (let seed = 0; seed < RUNS; seed += 1) {
    const { server, saved, told, pending, settled } = await live(seed);
    const about = `run ${seed}`;
    expect([pending, settled], about).toEqual([false, true]);
    expect(told, about).toEqual([]);
    for (const [date, rates] of saved) {
      // A day without a record turns into the text 'undefined' and fails as well.
      expect(rates, `${about}, ${date}`).toContain(
        String(server.records.get(date)?.manual_metrics.rhr),
      );
    }
    const ids = server.accepted.map(({ payload }) => payload.request_id);
    // A request that was accepted twice would make the set smaller than the list.
    expect(new Set(ids).size, about).toBe(ids.length);
  }
}, 60_000);
