import { expect, test } from './fixtures.ts';
import { enter } from './people.ts';
import { plan, workoutCard } from './plans.ts';

test.use({ contextOptions: { reducedMotion: 'reduce' } });

const TITLE = 'تپه‌های صبح';
const PHOTO = 'open_water-v3.jpg';

test('a photo is kept with a workout, looked at and removed', async ({
  page,
  sandbox,
  fail,
  letGo,
}) => {
  await plan(sandbox, { title: TITLE });
  const { said, button } = await enter(page, sandbox, 'athlete');
  await button('tabs.calendar').click();
  await workoutCard(page, TITLE).click();

  await button('workoutAttachments.title').click();
  await button('workoutAttachments.add').click();
  await fail({ match: 'POST */attach-files', hold: true, lose: true, times: 1 });
  const choosing = page.waitForEvent('filechooser');
  await button('workoutAttachments.image').dblclick();
  await (await choosing).setFiles(`src/assets/Images/calendar-events/${PHOTO}`);
  const sheet = page.getByRole('dialog');
  await expect(sheet).toContainText(said('workoutAttachments.uploading'));
  // What is being sent would go on unseen.
  await page.keyboard.press('Escape');
  await expect(sheet).toBeVisible();
  await letGo();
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
