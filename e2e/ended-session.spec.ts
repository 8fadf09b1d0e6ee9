import type { Page } from '@playwright/test';
import { fullName } from '../sandbox/data/people.ts';
import { expect, type Sandbox, test } from './fixtures.ts';
import { agree, comeBack, enter, people, reader } from './people.ts';
import { plan, workoutCard } from './plans.ts';

// A press waits until the page stands still, and there are many.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

type App = ReturnType<typeof reader>;

const LONG_MS = 120_000;

const TITLE = 'تپه‌های صبح';
const WRITTEN = 'Strong wind all the way home';

/** Writes something. The answer: its field, the button that saves it and where that sends it. */
const forms = {
  async note(_page: Page, { button, field }: App) {
    await button('fab.add').click();
    await button('native.n97d58681dead').click();
    await field('native.ne89b98bf26d3').fill(TITLE);
    await field('native.n6b12f15e748d').fill(WRITTEN);
    return ['native.n6b12f15e748d', 'dsControls.save', '/note'] as const;
  },
  async result(page: Page, { button, field }: App) {
    await button('tabs.calendar').click();
    await workoutCard(page, TITLE).click();
    await button('workoutOutcome.title').click();
    await button('workoutOutcome.back').click();
    await button('workoutOutcome.quick').click();
    await field('workoutOutcome.note').fill(WRITTEN);
    return ['workoutOutcome.note', 'workoutOutcome.save', '/outcome'] as const;
  },
};

const written = (sandbox: Sandbox, path: string) =>
  sandbox.log.filter((sent) => sent.path.endsWith(path)).map(({ body }) => JSON.stringify(body));

for (const [kind, locale] of [
  ['note', 'fa'],
  ['result', 'en'],
] as const) {
  test(`a ${kind} outlives the session that it was written in`, async ({
    page,
    sandbox,
    fail,
    recover,
  }) => {
    if (kind === 'result') await plan(sandbox, { title: TITLE, total_time_planned: 3600, rpe: 5 });
    await page.clock.install();
    const app = await enter(page, sandbox, 'athlete', locale);
    const { said, button, field } = app;
    const [text, save, path] = await forms[kind](page, app);
    const signIn = page.getByRole('dialog', { name: said('signInAgain.title') });

    await fail({ match: '/api/v1/m*', status: 401 });
    // What the screen behind it showed is old by then, and read again in vain.
    await page.clock.setSystemTime(Date.now() + LONG_MS);
    const asked = page.waitForResponse((answer) => answer.status() === 401);
    await comeBack(page);
    await asked;
    await button(save).click();
    await expect(signIn).toContainText(people.athlete.mobile);
    // Whoever looks at the form first is asked again by the next attempt.
    await page.keyboard.press('Escape');
    await expect(signIn).toBeHidden();
    await expect(field(text)).toHaveValue(WRITTEN);
    await button(save).click();
    await expect(signIn).toBeVisible();

    await recover();
    await app.signIn(people.athlete.password);
    await expect(signIn).toBeHidden();
    await expect(field(text)).toHaveValue(WRITTEN);
    const before = written(sandbox, path).length;
    await button(save).click();
    await expect
      .poll(() => written(sandbox, path).slice(before))
      .toEqual([expect.stringContaining(WRITTEN)]);
    await expect(field(text)).toBeHidden();

    // The phone still knows its user without a line.
    await fail({ match: '/api/*', drop: true });
    await page.reload();
    await expect(page.getByRole('button', { name: fullName(people.athlete) })).toBeVisible();
  });
}

test('who signs in again can save what is open in another tab, too', async ({
  page,
  context,
  sandbox,
  fail,
  recover,
}) => {
  const app = await enter(page, sandbox, 'athlete');
  await forms.note(page, app);
  const tab = await context.newPage();
  const says = agree(tab);
  await tab.goto('/');
  const other = reader(tab);
  await other.isIn();
  const [text, save, path] = await forms.note(tab, other);

  await fail({ match: '/api/v1/m*', status: 401 });
  await app.button(save).click();
  await expect(app.field('native.n9d135329ad4d')).toBeVisible();
  await recover();
  await app.signIn(people.athlete.password);
  await expect(app.field('native.n9d135329ad4d')).toBeHidden();
  const before = written(sandbox, path).length;
  await other.button(save).click();
  await expect.poll(() => written(sandbox, path).length - before).toBe(1);
  await expect(other.field(text)).toBeHidden();
  expect(says).toEqual([]);
});
