/*
 * Follows body values from the form to the server and back, including corrections, lost answers
 * and uploaded reports. The tests open the form with openForm, act on it as a user would, and
 * compare both the screen and the calls that bodies finds in the sandbox log. The number of calls
 * matters as much as their content, because it shows whether something was sent twice or not at
 * all.
 */
import type { Page } from '@playwright/test';
import { expect, type Sandbox, test } from './fixtures.ts';
import { enter, people, type reader } from './people.ts';

type App = ReturnType<typeof reader>;

// A press waits until the page stands still, and there are many.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

/**
 * The bodies of the calls that change something and whose path ends as given, in the order of the
 * log. Each use reads the log anew, so it has to come after a check that shows the answer has
 * arrived.
 */
const bodies = (sandbox: Sandbox, path: string) =>
  sandbox.log
    .filter((call) => call.method !== 'GET' && call.path.endsWith(path))
    .map(({ body }) => body);

/**
 * Returns only when the weight can be typed. The locators it hands out are looked up at each use,
 * so they also serve for the form opened later by the edit button.
 */
async function openForm(page: Page, { button, field }: App) {
  await button('fab.add').click();
  await button('native.nbca73011e221').click();
  const input = (metric: string) => page.getByRole('textbox', { name: metric, exact: true });
  await expect(input('Weight')).toBeEditable();
  return { input, save: button('native.n37abec340999'), time: field('dsControls.chooseTime') };
}

test('an athlete records values, corrects and deletes them', async ({ page, sandbox }) => {
  const app = await enter(page, sandbox, 'athlete', 'en');
  const form = await openForm(page, app);
  await page.getByText('--:--').click();
  await form.time.fill('07:05');
  await app.button('common.confirm').click();
  // Persian digits and the Persian decimal sign, which must reach the server as 72.5.
  await form.input('Weight').fill('۷۲٫۵');
  await page.getByRole('radio', { name: 'Medium' }).first().click();
  await form.save.click();

  await page.getByRole('button', { name: /Weight.*72\.5/ }).click();
  // Exactly one call is expected. The chosen time gets its seconds, 07:05 becoming 07:05:00, and
  // the chosen "Medium" goes along as a second metric.
  expect(bodies(sandbox, 'add-metric-data')).toEqual([
    {
      user_id: String(people.athlete.id),
      date: expect.stringMatching(/^\d{4}-\d\d-\d\d 07:05:00$/),
      data: [
        { metric_type_id: '1', value: '72.5' },
        { metric_type_id: '5', value: '53' },
      ],
    },
  ]);
  await expect(page.getByText('07:05:00')).toBeVisible();
  await app.button('common.edit').click();
  await form.input('Weight').fill('71');
  await form.input('Sleep Hours').fill('8');
  await app.button('dsControls.save').click();
  await expect(page.getByText(app.said('native.n1d8c8ff85c00'))).toBeVisible();
  await expect(form.input('Weight')).toBeHidden();
  await app.button('headerParity.back').click();
  await page.getByRole('button', { name: /Weight.*71/ }).click();

  await app.button('native.n75d34e18e9bc').click();
  await app.button('native.n1e8b4a8803c5').click();
  await expect(page.getByText(app.said('native.nc850293c98ff'))).toBeVisible();
  await expect(page.getByRole('button', { name: /Weight.*71/ })).toBeHidden();
});

test('values stay in the form until the server has them, and reach it once', async ({
  page,
  sandbox,
  fail,
  recover,
  expectedErrors,
}) => {
  const app = await enter(page, sandbox, 'athlete', 'en');
  const form = await openForm(page, app);
  const match = 'POST /api/v1/mobile/calendar/add-metric-data';
  // The unit makes this no number, so the form has to refuse it without a call.
  await form.input('Weight').fill('72 kg');
  await form.save.click();
  await expect(page.getByText(app.said('dsControls.numberRequired')).last()).toBeVisible();
  await fail({ match, status: 500 });
  await form.input('Weight').fill('72');
  await form.save.click();
  await expect(page.getByText(/^Error/)).toBeVisible();
  await expect(form.input('Weight')).toHaveValue('72');
  // The one call is that answered with 500: the text with a unit was never sent.
  expect(bodies(sandbox, 'add-metric-data')).toHaveLength(1);

  await recover();
  // The values arrive, the answer gets lost on its way.
  expectedErrors.push(/net::ERR_FAILED/);
  // The request is caught in the browser: fetch lets the server do its work, and abort then keeps
  // the answer from the app.
  await page.route('**/add-metric-data', async (route) => {
    await route.fetch();
    await route.abort();
  });
  // The second press of the double click must not send the values again.
  await form.save.dblclick();
  await expect(page.getByText(app.said('native.n86a68c618943'))).toBeVisible();
  await expect(page.getByRole('button', { name: /Weight.*72/ })).toHaveCount(1);
  // One failed call and one whose answer was lost. A third would mean a repeat.
  expect(bodies(sandbox, 'add-metric-data')).toHaveLength(2);
});

test('what a coach corrects stays with the athlete it was opened for', async ({
  page,
  sandbox,
}) => {
  const app = await enter(page, sandbox, 'coach', 'en');
  // Takes the athlete now on show and the one to change to.
  await app.choose('رضا کاظمی', 'علی رضایی');
  const form = await openForm(page, app);
  await form.input('Weight').fill('81.5');
  await form.save.click();
  await page.getByRole('button', { name: /Weight.*81\.5/ }).click();
  await app.button('common.edit').click();
  await form.input('Weight').fill('80');
  // The change is made while the correction is open, so saving could go to the wrong athlete.
  await app.choose('علی رضایی', 'مریم احمدی');
  await app.button('dsControls.save').click();
  await expect(page.getByText(app.said('native.n1d8c8ff85c00'))).toBeVisible();
  // The first call has the id as text and the correction has it as a number, hence the conversion.
  // One correction is expected, for the athlete of the first call.
  const [added] = bodies(sandbox, 'add-metric-data') as { user_id: string }[];
  expect(bodies(sandbox, 'update-metric-data')).toMatchObject([
    { user_id: Number(added?.user_id) },
  ]);
});

test('a report is read while the athlete goes on', async ({ page, sandbox, fail }) => {
  const app = await enter(page, sandbox, 'athlete', 'en');
  const form = await openForm(page, app);
  // The files differ in name alone, with the same few bytes in each. The waiting for the file
  // chooser begins before the press that opens it.
  const upload = async (name: string) => {
    const choosing = page.waitForEvent('filechooser');
    await app.button('display.seef3e6a8a691').click();
    const buffer = Buffer.from('%PDF-1.4');
    await (await choosing).setFiles([{ name, mimeType: 'application/pdf', buffer }]);
    await app.button('display.se4ea616b6883').click();
  };
  await app.button('native.n614ea20716f9').click();
  await upload('unreadable.pdf');
  await expect(app.alert).toContainText('The report is not legible.');
  await upload('partial.pdf');
  // The message in front of the sheet has a cross as well.
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toBeHidden();
  // Typed while the report may still be read. Its result must not replace what the user has
  // entered, as the check after the message shows.
  await form.input('Weight').fill('72');
  await expect(page.getByText('Metrics saved: 1 (some items were rejected).')).toBeVisible();
  await expect(form.input('Weight')).toHaveValue('72');

  await form.input('Weight').fill('');
  await app.button('native.n614ea20716f9').click();
  // The answer to the first request is lost, yet the values of the report must still arrive.
  await fail({ match: 'POST */health-documents/analyze', lose: true, times: 1 });
  await upload('blood.pdf');
  await expect(page.getByText('Metrics saved: 3.')).toBeVisible();
  await expect(page.getByText('blood.pdf')).toBeVisible();
});
