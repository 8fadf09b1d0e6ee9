import { createPhone } from '#/backend/storage/stores.fixture';
import { deviceTimezone } from '#/platform/device';
import { sleep } from '#/platform/sleep';
import { checkinOf } from '#/wellness/checkin/checkins.fixture';
import { DailyCheckinSession } from '#/wellness/checkin/DailyCheckinSession';
import { createServer, createStorage, startApp } from '#/wellness/checkin/phone.fixture';
import type { DailyCheckinDraft } from '#/wellness/checkin/types';
import { dateInZone } from '#/wellness/checkin/zoneDay';
import type { Figure } from './figure';

const RUNS = 25;
const LETTERS = 30;
const OWNER = 7;
const none = async () => {
  throw new Error('offline');
};

const draftOf = (date: string, hrv = ''): DailyCheckinDraft => ({
  date,
  timezone: 'Asia/Tehran',
  revision: 0,
  answers: { sleep_quality: 4, energy: 3, muscle_soreness: 2, mental_stress: 1 },
  hrv,
  rhr: '',
  method: 'unknown',
  device: '',
  observedAt: '',
});

const yearOfDrafts = () =>
  Object.fromEntries(
    Array.from({ length: 365 }, (_, day) => {
      const date = new Date(Date.UTC(2024, 0, day + 1)).toISOString().slice(0, 10);
      return [date, draftOf(date)];
    }),
  );

/** A check-in on a phone that keeps these drafts: types into it, and says how long that took. */
async function openCheckin(drafts: object): Promise<() => Promise<number>> {
  const store = createPhone().openDurable();
  const session = new DailyCheckinSession(
    OWNER,
    { today: none, save: none, dismiss: none },
    {
      get: (key) => store.getFromStorage({ key }),
      set: (key, value) => store.addToStorage({ key, value }),
    },
  );
  const stored = { version: 1, owner: OWNER, drafts, pending: [], prompted: [] };
  await session.storage.set(session.key, stored);
  return async () => {
    const start = performance.now();
    for (let letter = 0; letter < LETTERS; letter += 1) {
      await session.draft(draftOf('2024-12-31', '5'.repeat((letter % 4) + 1)));
    }
    return performance.now() - start;
  };
}

/**
 * How many times as long a letter takes with a year of drafts as with the day before, whose draft is
 * always kept: the fastest of each, typed in turns.
 */
async function compareLetters(): Promise<number> {
  const typeAfterYear = await openCheckin(yearOfDrafts());
  const typeAfterDay = await openCheckin({ '2024-12-30': draftOf('2024-12-30') });
  let [afterYear, afterDay] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  for (let run = 0; run < RUNS; run += 1) {
    afterYear = Math.min(afterYear, await typeAfterYear());
    afterDay = Math.min(afterDay, await typeAfterDay());
  }
  return afterYear / afterDay;
}

/** How often the home and the calendar load, with this day answered on another phone or not. */
async function loadsAtStart(answered: boolean): Promise<number> {
  const { api, server } = createServer();
  const day = dateInZone(deviceTimezone());
  if (answered) server.records.set(day, checkinOf(day));
  const app = startApp(api, createStorage());
  await sleep(20);
  app.stop();
  return 1 + app.onSaved.mock.calls.length;
}

export async function bench(): Promise<Figure[]> {
  return [
    {
      name: 'a letter typed into a check-in with a year of stored drafts, against one draft',
      ratio: await compareLetters(),
      aim: '≤ 1.2',
    },
    {
      name: 'loads of home and calendar at a start with a saved check-in, against one without',
      ratio: (await loadsAtStart(true)) / (await loadsAtStart(false)),
      aim: '1',
    },
  ];
}
