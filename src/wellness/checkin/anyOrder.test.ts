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
  const told: string[] = [];
  let rhr = 20;
  let flown = false;

  async function write() {
    await finish(app.actions.open());
    if (app.view.completed) app.actions.editCompleted();
    const { draft, dayPending, visible, busy } = app.view;
    if (!draft || !visible || dayPending || busy) return;
    rhr += 1;
    const text = String(rhr);
    app.actions.change({ ...draft, answers: answers(1 + next(5)), rhr: text });
    if (next(4) === 0) return;
    const used = app;
    const submit = app.actions.submit();
    await pass(next(3) * 1500);
    for (let count = next(3); count > 0; count -= 1) await meanwhile[next(meanwhile.length)]?.();
    await finish(submit);
    const { view } = used;
    const isTaken = used === app && view.visible && (view.dayPending || view.completed);
    if (isTaken && view.draft?.rhr === text) saved.set(draft.date, [text]);
    else saved.get(draft.date)?.push(text);
    if (isTaken && !daysNow(zone, draft.timezone).includes(draft.date)) {
      told.push(`${text} of ${daysNow(zone)} went to ${draft.date}`);
    }
  }

  const meanwhile = [
    () => void app.actions.close(),
    () => void app.tick(),
    () => void app.reconnected(),
    () => void app.actions.refresh(true),
    () => {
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
      flown = true;
    },
  ];
  for (let count = 0; count < EVENTS; count += 1) await events[next(events.length)]?.();

  Object.assign(server, { trouble: undefined, slowness: 0 });
  Object.assign(phone, { readFails: false, full: false, slowness: 0 });
  await pass(60_000);
  for (let minute = 0; minute < 20; minute += 1) {
    void app.tick();
    await pass(60_000);
  }
  // Only who answers a day again, offline and in another zone, is asked which answers count.
  while (flown && app.view.error === 'conflict') {
    const [stored = ''] = phone.kept.values();
    saved.delete(JSON.parse(stored).pending[0].date);
    await finish(app.actions.reloadLatest());
  }
  app.stop();
  return { server, saved, told, pending: app.view.pending };
}

test('whatever happens in whatever order, each day has its own answers once', async () => {
  for (let seed = 0; seed < RUNS; seed += 1) {
    const { server, saved, told, pending } = await live(seed);
    const about = `run ${seed}`;
    expect(pending, about).toBe(false);
    expect(told, about).toEqual([]);
    for (const [date, rates] of saved) {
      expect(rates, `${about}, ${date}`).toContain(
        String(server.records.get(date)?.manual_metrics.rhr),
      );
    }
    const ids = server.accepted.map(({ payload }) => payload.request_id);
    expect(new Set(ids).size, about).toBe(ids.length);
  }
}, 60_000);
