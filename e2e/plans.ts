import type { Page } from '@playwright/test';
import { signedInAs } from '../sandbox/testClient.ts';
import type { Sandbox } from './fixtures.ts';
import { people, type reader } from './people.ts';

const DAY_MS = 86_400_000;
const TEHRAN = new Intl.DateTimeFormat('en-CA', { timeZone: 'Asia/Tehran' });

/** So many days from now, as the sample people count them. */
export const dayFromNow = (days: number): string => TEHRAN.format(Date.now() + days * DAY_MS);

/** Puts a ride on today's page of the sample athlete's calendar, unless the fields say otherwise. */
export async function plan(
  sandbox: Sandbox,
  fields: { title: string } & Record<string, unknown>,
  userId = people.athlete.id,
): Promise<number> {
  const send = await signedInAs(sandbox, userId === people.athlete.id ? 'athlete' : 'admin');
  const workout = { workout_type_id: 2, workout_day: `${dayFromNow(0)} 00:00:00`, ...fields };
  const body = { user_id: userId, data: { workout } };
  const answer = await send('POST', '/mobile/workout/create-workout', body);
  return answer.body.data.workout.id;
}

/** Today's workouts of that name, as the server has them for the sample athlete. */
export async function planned(sandbox: Sandbox, title: string) {
  const send = await signedInAs(sandbox, 'athlete');
  const today = dayFromNow(0);
  const range = `start_date=${today}&end_date=${today}`;
  const { body } = await send('GET', `/mobile/calendar/user/${people.athlete.id}?${range}`);
  return body.data[0].workouts.filter((each: { title: string }) => each.title === title);
}

/** A workout's card, on the day of the calendar that is open. */
export const workoutCard = (page: Page, title: string) =>
  page.getByRole('button', { name: new RegExp(title) }).first();

/** Leaves open how a workout felt: that is asked shortly after one that was done has opened. */
export async function skipFeeling(page: Page, { said }: ReturnType<typeof reader>): Promise<void> {
  const question = page.getByRole('dialog', { name: said('native.nbedc58cb087c') });
  await question.waitFor();
  await page.keyboard.press('Escape');
  await question.waitFor({ state: 'detached' });
}
