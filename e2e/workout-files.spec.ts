import { signedInAs } from '../sandbox/testClient.ts';
import { expect, test } from './fixtures.ts';
import { enter, people } from './people.ts';

test.use({ contextOptions: { reducedMotion: 'reduce' } });

const TITLE = 'تپه‌های صبح';
const PHOTO = 'open_water-v3.jpg';

test('a photo is kept with a workout, looked at and removed', async ({ page, sandbox, fail }) => {
  const today = new Intl.DateTimeFormat('en-CA', { timeZone: 'Asia/Tehran' }).format();
  const workout = { title: TITLE, workout_type_id: 2, workout_day: `${today} 00:00:00` };
  const send = await signedInAs(sandbox, 'athlete');
  await send('POST', '/mobile/workout/create-workout', {
    user_id: people.athlete.id,
    data: { workout },
  });
  const { said, button } = await enter(page, sandbox, 'athlete');
  await button('tabs.calendar').click();
  await page.getByRole('button', { name: new RegExp(TITLE) }).click();

  await button('workoutAttachments.title').click();
  await button('workoutAttachments.add').click();
  await fail({ match: 'POST */attach-files', delay: 1500, times: 1 });
  const choosing = page.waitForEvent('filechooser');
  await button('workoutAttachments.image').dblclick();
  await (await choosing).setFiles(`src/assets/Images/calendar-events/${PHOTO}`);
  const sheet = page.getByRole('dialog');
  await expect(sheet).toContainText(said('workoutAttachments.uploading'));
  // What is being sent would go on unseen.
  await page.keyboard.press('Escape');
  await expect(sheet).toBeVisible();
  await expect(sheet).toBeHidden();

  const open = page.getByRole('button', { name: `${said('workoutAttachments.open')}: ${PHOTO}` });
  await open.click();
  await expect(sheet.locator('img')).toHaveJSProperty('complete', true);
  await page.keyboard.press('Escape');
  page.once('dialog', (question) => question.accept());
  await page
    .getByRole('button', { name: `${said('workoutAttachments.remove')}: ${PHOTO}` })
    .click();
  await expect(open).toBeHidden();
});
