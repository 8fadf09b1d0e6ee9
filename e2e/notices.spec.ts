/*
 * Follows notices to what they lead to: a metric, a newly accepted athlete and the charts of
 * workouts. The tests compare requests with what is on the screen, so listeners are set up before
 * the press that causes the request or dialog.
 */
import { LONELY_COACH_ID, samplePeople } from '../sandbox/data/people.ts';
import { expect, test } from './fixtures.ts';
import { enter, personOf } from './people.ts';

test('a coach opens what a notice is about, comes back to the same list and reads the rest at once', async ({
  page,
  sandbox,
}) => {
  const app = await enter(page, sandbox, 'coach', 'en');
  await app.notices.click();
  const unread = page.getByTestId('unread-notice');
  await expect(unread.first()).toBeVisible();

  const notice = page.getByRole('button', { name: /Metric.*A new value was entered/ }).first();
  // Down the list, so that finding it in view after the way back shows that the position was kept.
  await notice.scrollIntoViewIfNeeded();
  const text = await notice.innerText();
  // The person is found by the full name in the notice. If nobody fits, the comparison below
  // fails, as the id becomes the text "undefined".
  const about = samplePeople().find((each) =>
    text.includes(`${each.first_name} ${each.last_name}`),
  );
  const asked = page.waitForRequest(/get-metric-by-unique-code/);
  await notice.click();
  expect(new URL((await asked).url()).searchParams.get('user_id')).toBe(String(about?.id));

  await app.button('common.back').click();
  await expect(notice).toBeInViewport();
  await expect(notice.getByTestId('unread-notice')).toHaveCount(0);
  // The pointer has to be over the list for the wheel to scroll it, here back up to its top.
  await notice.hover();
  await page.mouse.wheel(0, -9000);
  await app.button('native.ne9410f9fd5b1').click();
  await expect(unread).toHaveCount(0);
});

test('the first athlete whom a coach accepts opens the calendar', async ({ page, sandbox }) => {
  const app = await enter(page, sandbox, personOf(LONELY_COACH_ID));
  await app.notices.click();
  // Without someone waiting for it, Playwright would dismiss the dialog by itself, and the athlete
  // would not be accepted.
  const said = page.waitForEvent('dialog');
  const accept = page.getByRole('button', { name: app.said('notices.accept') });
  // The press ends with the alert that it leads to.
  void accept.click();
  await (await said).accept();
  await expect(accept).toHaveCount(0);
  await app.button('tabs.calendar').click();
  await expect(app.button('calendarParity.views.today')).toBeVisible();
});

test('after a restart the cards draw their recordings without fetching them again', async ({
  page,
  sandbox,
}) => {
  let recordings = 0;
  page.on('request', (request) => {
    // Counts requests for recordings, which are later set against the number of charts drawn: the
    // difference is 0 when each chart has had one request.
    if (/\/workout\/\d+\/data/.test(request.url())) recordings += 1;
  });
  const app = await enter(page, sandbox, 'athlete', 'en');
  await app.notices.click();
  const lines = page.getByLabel(/Workout (Power|Heart rate) chart/i);
  await expect(lines.first()).toBeAttached();
  // Those of the other cards come a little later.
  await expect.poll(async () => recordings - (await lines.count())).toBe(0);
  await page.reload();
  // Set back before the notices are opened again, so that the final count is of the restarted app
  // alone.
  recordings = 0;
  await app.notices.click();
  await expect(lines.first()).toBeAttached();
  expect(recordings).toBe(0);
});
