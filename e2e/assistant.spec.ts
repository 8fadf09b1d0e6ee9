/*
 * A coach's talk with the assistant runs from a spoken question, through the choice of one
 * athlete, to a typed question whose answer is lost and fetched again. The workout proposed there
 * is then saved, and the request log of the sandbox shows for whom. Opening the assistant once
 * more shows that the proposal is still there.
 */
import { expect, test } from './fixtures.ts';
import { enter } from './people.ts';

const ATHLETE = 'علی رضایی';

test('a coach asks by text and by voice, and saves a proposed workout for the right athlete', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  const { button, field, said } = await enter(page, sandbox, 'coach');
  const opened = async () => {
    await button('headerParity.settings').click();
    await page.getByText(said('assistant.title')).click();
  };
  await opened();

  await page.context().grantPermissions(['microphone']);
  await page.getByRole('button', { name: 'شروع ضبط سؤال' }).click();
  // Waiting for the first second makes sure that something is recorded before the recording ends.
  await expect(page.getByText(/در حال ضبط · 0:01/)).toBeVisible();
  await page.getByRole('button', { name: 'پایان ضبط' }).click();
  await button('assistant.showTable').click();
  await expect(page.getByText(ATHLETE).first()).toBeVisible();
  await button('assistant.newChat').click();

  await page.getByText(said('assistant.allAthletes')).click();
  await button('assistant.allAthletes').click();
  // This is typed with the Arabic ي, while ATHLETE has the Persian ی, so he is found only if the
  // search takes both letters as one.
  await field('assistant.searchAthletes').fill('علي');
  await page.getByRole('button', { name: ATHLETE, exact: true }).click();
  await button('performance.close').last().click();
  await expect(field('assistant.searchAthletes')).toBeHidden();

  // The answer is lost on its way; the same question gets it.
  await fail({ match: 'POST /api/*/ai/assistant/chat', lose: true, times: 1 });
  await page.getByRole('button', { name: 'نوشتن سؤال' }).click();
  await field('assistant.placeholder').fill('تمرین بساز: ۵ تا ۴ دقیقه آستانه');
  await button('assistant.send').click();
  await expect(page.getByText(said('assistant.answerFailed'))).toBeVisible();
  await recover();
  await button('assistant.retry').click();
  await button('assistant.workout.editSave').click();
  await expect(page.getByText(ATHLETE, { exact: true }).last()).toBeVisible();
  await button('native.nc8e3687ad476').click();
  // Gives undefined until such a request has come, so the poll goes on.
  const saved = () => sandbox.log.find(({ body }) => JSON.stringify(body).includes('"workout"'));
  await expect.poll(saved).toMatchObject({ method: 'POST', body: { user_id: '102' } });

  // The talk goes on where it was.
  await opened();
  await expect(button('assistant.workout.editSave')).toBeVisible();
});
