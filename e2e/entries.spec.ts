import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';
import { enter, openRoute, type reader } from './people.ts';

// A press waits until the page stands still, and there are many.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

type App = ReturnType<typeof reader>;

const add = async ({ button }: App, what: string) => {
  await button('fab.add').click();
  await button(what).click();
};

/** A card of the calendar's day, which names its kind first. */
const card = (page: Page, { said }: App, kind: string, name: string) =>
  page.getByRole('button', { name: `${said(kind)}: ${name}` });

/** Chooses in an underlined select. */
async function choose(page: Page, { said }: App, select: string, option: string) {
  await page.getByRole('button', { name: said(select) }).click();
  await page.getByRole('radio', { name: option, exact: true }).click();
}

test('a race is made once, changed and deleted, whatever the server does', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  const app = await enter(page, sandbox, 'athlete');
  const { said, button, field } = app;
  await add(app, 'native.nbf01538c3b05');
  await field('native.nad7654f6b84e').fill('دوی دماوند');
  await button('dsControls.save').click();
  await expect(page.getByText(said('native.n4ec40aee0526'))).toBeVisible();
  await choose(page, app, 'native.n589818a6b352', 'دوندگی');
  await choose(page, app, 'native.n066bb49cdd7b', 'دوندگی طبیعت');
  await fail({ match: 'POST */event/add-event', delay: 1500, times: 1 });
  await button('dsControls.save').dblclick();
  const race = card(page, app, 'fab.event', 'دوی دماوند');
  await expect(race).toHaveCount(1);

  await race.click();
  await expect(field('native.nad7654f6b84e')).toHaveValue('دوی دماوند');
  await choose(page, app, 'eventOutcome.status', said('eventOutcome.participated'));
  await field('eventOutcome.rank').fill('۱۲');
  await fail({ match: 'PATCH */event/*', status: 422, body: { message: 'بسته شده است' } });
  await button('dsControls.save').click();
  await expect(page.getByText('بسته شده است')).toBeVisible();
  await recover();
  // A new one in between takes nothing away.
  await add(app, 'native.nbf01538c3b05');
  await expect(field('native.nad7654f6b84e').last()).toHaveValue('');
  await button('headerParity.back').click();
  await button('dsControls.save').click();
  await expect(race).toHaveAccessibleName(new RegExp(said('eventOutcome.participated')));

  const writes = sandbox.log.filter(({ method, path }) => method !== 'GET' && /event/.test(path));
  expect(writes.map(({ method }) => method)).toEqual(['POST', 'PATCH', 'PATCH']);
  await openRoute(page, 'calendarStack', 'event', {
    code: Number(writes[1]?.path.split('/').at(-1)),
  });
  await expect(page.getByText('12', { exact: true })).toBeVisible();
  await fail({ match: 'DELETE */event/*', status: 500 });
  await button('common.delete').click();
  await button('common.delete').last().click();
  await expect(button('common.retry')).toBeVisible();
  await recover();
  await button('common.delete').click();
  await button('common.delete').last().click();
  await expect(button('tabs.calendar')).toBeVisible();
  await expect(race).toHaveCount(0);
});

test('a note with a file is written, moved and deleted', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  const app = await enter(page, sandbox, 'athlete', 'en');
  const { said, button, field } = app;
  await add(app, 'native.n97d58681dead');
  await field('native.ne89b98bf26d3').fill('Hills');
  await field('native.n6b12f15e748d').fill('First line\nSecond line');
  const choosing = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: said('native.nac63cf889380') }).click();
  const route = { name: 'route.txt', mimeType: 'text/plain', buffer: Buffer.from('Up and down') };
  await (await choosing).setFiles([route]);
  await fail({ match: 'POST */note', drop: true });
  await button('dsControls.save').click();
  await expect(page.getByText(said('uiStates.connectionBody'))).toBeVisible();
  await recover();
  await button('dsControls.save').click();
  const note = card(page, app, 'fab.note', 'Hills');
  await note.click();
  await expect(page.getByText('First line\nSecond line').last()).toBeVisible();
  const opening = page.waitForEvent('popup');
  await page.getByRole('button', { name: 'route.txt' }).click();
  const tab = await opening;
  await expect(tab.locator('body')).toHaveText('Up and down');
  await tab.close();

  await button('common.edit').click();
  await page.getByRole('button', { name: /, \d+ \w+ \d{4}$/ }).click();
  await button('dsControls.previousMonth').click();
  await page.getByRole('button', { name: /^2 / }).click();
  await button('common.confirm').click();
  await button('dsControls.save').click();
  await expect(field('native.ne89b98bf26d3')).toHaveCount(0);
  // Today may be the second as well.
  await expect(page.getByText(/, 2 \w+ \d{4}$/).last()).toBeVisible();

  await fail({ match: 'DELETE */note/*', status: 403, body: { message: 'Not now' } });
  await button('common.delete').click();
  await button('native.n13159f8c7432').click();
  await expect(page.getByText('Not now')).toBeVisible();
  await recover();
  await button('native.n13159f8c7432').click();
  await expect(page.getByText(said('native.n62e9072917ef'))).toBeVisible();
  await expect(note).toHaveCount(0);
});

test('a coach hides a note from the athlete', async ({ page, sandbox }) => {
  const app = await enter(page, sandbox, 'coach', 'ar');
  const { said, button, field } = app;
  await button('tabs.calendar').click();
  await add(app, 'native.n97d58681dead');
  await field('native.ne89b98bf26d3').fill('Too tired');
  const hidden = page.getByRole('checkbox', { name: said('native.n9e57ceb87cf3') });
  await hidden.click();
  await button('dsControls.save').click();
  await card(page, app, 'fab.note', 'Too tired').click();
  await button('common.edit').click();
  await expect(hidden).toBeChecked();
});
