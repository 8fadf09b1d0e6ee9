/*
 * Going back, pressing Escape, changing tabs and reloading must close one thing at a time and must
 * not lose what was typed without a question. Each test enters as the athlete, and two of them
 * answer the browser's dialogs through a handler that is set before the first question can come.
 * Those handlers keep a list, which later shows how many questions were asked and of which kind.
 */
import { expect, test } from './fixtures.ts';
import { enter, openRoute } from './people.ts';
import { plan } from './plans.ts';

test("the browser's Back closes what is open and leads back before it leaves the app", async ({
  page,
  sandbox,
}) => {
  const { button, field, said } = await enter(page, sandbox, 'athlete');
  const menu = button('athleteSettings.menu.account');
  const weight = field('auditFixes.weight');
  // Each dialog takes one entry from the front: the first is dismissed, the second accepted. One
  // more would find the list empty and be dismissed too.
  const answers = ['keep', 'discard'];
  page.on('dialog', (question) =>
    answers.shift() === 'discard' ? question.accept() : question.dismiss(),
  );

  await button('fab.add').click();
  await expect(button('fab.add')).toHaveAttribute('aria-expanded', 'true');
  await page.goBack();
  await expect(button('fab.add')).toHaveAttribute('aria-expanded', 'false');

  await button('headerParity.settings').click();
  await menu.click();
  await weight.fill('61');
  await page.getByRole('button', { name: said('native.nec1ab14da9e6') }).click();
  await expect(page.getByRole('dialog')).toBeVisible();
  await page.goBack();
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await page.goBack();
  // One entry left means that exactly one question came. It was dismissed, so the weight has to be
  // there still; the next Back is the one that gets accepted.
  await expect.poll(() => answers).toEqual(['discard']);
  await expect(weight).toHaveValue('61');
  await page.goBack();
  await expect(menu).toBeVisible();
  await page.goBack();
  await expect(menu).toBeHidden();
  await expect(button('tabs.home')).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL(/sandbox\/requests/);
});

test('Back closes a sheet that has only just opened, and not the one below it', async ({
  page,
  sandbox,
}) => {
  const { button, said } = await enter(page, sandbox, 'athlete');
  await openRoute(page, 'atp', 'atp');
  await button('annualPlan.program.edit').click();
  await button('annualPlan.wizard.continue').click();
  await page.getByRole('button', { name: said('native.n7a6c34f8f584') }).click();
  const date = page.getByRole('button', { name: new RegExp(`^${said('native.n3269d1b67747')} `) });
  await date.click();
  // Nothing waits for the sheet of the date to appear, as Back has to work in that very moment.
  // Focus on the date button shows that only the upper sheet went; the second Back takes the lower
  // one, and the button with it.
  await page.goBack();
  await expect(date).toBeFocused();
  await page.goBack();
  await expect(date).toBeHidden();
});

test('a comment and a half-written result go only when the athlete agrees', async ({
  page,
  sandbox,
}) => {
  const id = await plan(sandbox, { title: 'Hills' });
  const other = await plan(sandbox, { title: 'Flat' });
  const { button, field, said } = await enter(page, sandbox, 'athlete');
  const asked: string[] = [];
  page.on('dialog', (question) => {
    asked.push(question.type());
    return question.dismiss();
  });
  await openRoute(page, 'calendarStack', 'workout', { id });
  await button('workoutOutcome.title').click();
  const sheet = page.getByRole('dialog', { name: said('workoutOutcome.title') });
  const note = field('workoutOutcome.note');
  await note.fill('Too hot');
  await page.keyboard.press('Escape');
  await sheet
    .getByRole('button', { name: said('coachRoster.close') })
    .last()
    .click();
  await expect(note).toHaveValue('Too hot');
  // Escape and the close button asked once each. The splice also empties the list, so that the
  // check at the end counts later questions alone.
  expect(asked.splice(0)).toEqual(['confirm', 'confirm']);
  // Without text the sheet closes unasked. A question here would stay in the list and spoil the
  // last count.
  await note.fill('');
  await page.keyboard.press('Escape');
  await expect(sheet).toHaveCount(0);

  await openRoute(page, 'calendarStack', 'comment', { data: id });
  const comment = field('native.n25df0954f935');
  await comment.fill('Tired');
  // A notice may lead to another workout in between.
  await openRoute(page, 'calendarStack', 'comment', { data: other });
  await expect(comment).toHaveValue('');
  await button('headerParity.back').click();
  await expect(comment).toHaveValue('Tired');
  await button('tabs.home').click();
  // Called inside the page, since page.reload() would wait for a navigation that the dismissed
  // question prevents.
  await page.evaluate(() => location.reload());
  await expect.poll(() => asked).toEqual(['confirm', 'beforeunload']);
  await expect(comment).toHaveValue('Tired');
});
