import { expect, test } from './fixtures.ts';
import { enter } from './people.ts';

test("the browser's Back closes what is open and leads back before it leaves the app", async ({
  page,
  sandbox,
}) => {
  const { button, field, said } = await enter(page, sandbox, 'athlete');
  const menu = button('athleteSettings.menu.account');
  const weight = field('auditFixes.weight');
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
