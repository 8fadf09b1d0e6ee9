import type { Page } from '@playwright/test';
import { signedInAs } from '../sandbox/testClient.ts';
import { expect, type Sandbox, test } from './fixtures.ts';
import { enter, type reader } from './people.ts';

// A press waits until the page stands still, and there are many.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

type App = ReturnType<typeof reader>;

/** Has neither a plan nor any fitness. */
const ATHLETE = { id: 109, name: 'الهام نوری' };

async function openPlan(page: Page, { button, said }: App) {
  await button('fab.add').click();
  await page.getByRole('button', { name: said('native.n055b04ab6432'), exact: true }).click();
}

async function stored(sandbox: Sandbox) {
  const send = await signedInAs(sandbox, 'coach');
  const { body } = await send('GET', `/mobile/atp/user/${ATHLETE.id}`);
  const { atp, weeks } = body.data;
  return { atp, loads: weeks.map(({ volume }: { volume: number }) => volume) };
}

test('a coach plans a season towards a race, and a new name leaves it as it is', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  const app = await enter(page, sandbox, 'coach', 'en');
  const { button, field, said } = app;
  const next = () => button('annualPlan.wizard.continue').click();
  await button('tabs.calendar').click();
  await expect(page.getByTestId('calendar-agenda-workout-card').first()).toBeVisible();
  await page.getByRole('button', { name: 'سارا محمدی', expanded: false }).click();
  await page.getByRole('button', { name: ATHLETE.name, exact: true }).last().click();

  // Without the server's word that there is none, no plan may be built.
  await fail({ match: 'GET */atp/*', status: 500 });
  await openPlan(page, app);
  await expect(button('native.n8ea79cd585d1')).toBeVisible();
  await expect(button('annualPlan.wizard.continue')).toHaveCount(0);
  await recover();
  await button('native.n8ea79cd585d1').click();
  await field('native.n9c83861067b8').fill('Hills');
  await next();

  page.on('dialog', (dialog) => void dialog.accept());
  // The race that the athlete has already gives way to another one.
  await page
    .getByRole('button', { name: new RegExp(`^${said('native.n5b4f1b666b2c')}`) })
    .last()
    .click();
  await expect(page.getByText(said('native.nc18568b2790e'))).toBeVisible();
  await next();
  await expect(page.getByText(said('native.n6bc914faa680'))).toBeVisible();
  await page.getByRole('button', { name: said('native.n7a6c34f8f584') }).click();
  await field('native.n69c1e5b1fe20').fill('Alborz');
  await page.getByRole('button', { name: new RegExp(`^${said('native.n3269d1b67747')} `) }).click();
  const months = page.getByRole('slider', { name: said('dsControls.month') });
  for (let month = 0; month < 5; month++) await months.press('ArrowDown');
  await button('native.n48ef03766e2d').click();
  await button('native.n8cfe257aece4').click();
  await expect(page.getByRole('button', { name: /Alborz/ }).first()).toBeVisible();
  // Until it has gone, the sheet keeps the keys to itself.
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await next();

  const dial = page.getByRole('slider', { name: said('native.nea1c35bef4b7') });
  await dial.press('Home');
  await dial.press('ArrowRight');
  await expect(dial).toHaveAttribute('aria-valuenow', '61');
  await next();

  const base = page.getByRole('textbox', { name: new RegExp(said('annualPlan.phases.base')) });
  const weeks = await base.inputValue();
  await base.fill('1');
  await base.fill('');
  await base.blur();
  await expect(base).toHaveValue(weeks);

  // A week moves from one phase to another, and only then the season can go on.
  await page.getByRole('button', { name: `${said('annualPlan.phases.base')} −` }).click();
  await expect(button('annualPlan.wizard.continue')).toBeDisabled();
  await page.getByRole('button', { name: `${said('annualPlan.phases.peak')} +` }).click();
  await next();

  await page
    .getByRole('button', { name: new RegExp(`^${said('annualPlan.phases.peak')}`) })
    .click();
  const week = page.getByRole('dialog').getByRole('slider').first();
  await week.press('End');
  await button('native.nb2cf1943f893').click();
  // A double tap only leads to the last step, and doesn't build the plan there.
  await button('annualPlan.wizard.continue').dblclick();

  // The answer is lost on the way, and the plan is there.
  await fail({ match: 'POST */atp', drop: true, times: 1 });
  await button('annualPlan.wizard.buildAtp').click();
  await expect(page.getByRole('heading', { name: 'Hills' })).toBeVisible();
  const built = await stored(sandbox);
  expect(built.atp).toMatchObject({ name: 'Hills', ctl_constant: 61 });
  expect(built.loads).toContain(1200);

  await button('annualPlan.program.edit').click();
  await field('native.n9c83861067b8').fill('Mountains');
  for (let step = 0; step < 5; step++) await next();
  await button('annualPlan.wizard.updateAtp').click();
  await expect(page.getByRole('heading', { name: 'Mountains' })).toBeVisible();
  const renamed = await stored(sandbox);
  expect(renamed).toEqual({ atp: { ...built.atp, name: 'Mountains' }, loads: built.loads });
});
