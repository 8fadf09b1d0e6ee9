import type { Page } from '@playwright/test';
import { Store } from '../sandbox/data/store.ts';
import type { Sandbox } from './fixtures.ts';
import { enter, people } from './people.ts';

/** The last ride that the athlete recorded, with the way it took. */
export function lastRide() {
  const store = new Store(1);
  const ride = store
    .workoutsOf(people.athlete.id)
    .findLast(({ recording, workout_type_id }) => recording && workout_type_id === 2);
  if (!ride) throw new Error('The sample athlete has no ride');
  return ride;
}

/** Opens the calendar on the day of that ride. */
export async function openItsDay(page: Page, sandbox: Sandbox, locale: 'fa' | 'en') {
  const day = String(lastRide().workout_day).slice(0, 10);
  await page.clock.setFixedTime(new Date(`${day}T12:00:00+03:30`));
  const app = await enter(page, sandbox, 'athlete', locale);
  await app.button('tabs.calendar').click();
  return app;
}
