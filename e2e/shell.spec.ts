import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';
import { enter, keptTexts, people, reader, start } from './people.ts';

const ME = 'GET /api/v1/me';
const ZONES = '/api/v1/mobile/account/athlete-zones/user/';
const TABS = ['tabs.home', 'tabs.calendar', 'tabs.records'];

/** A text on the screen that shows; the other tabs keep theirs behind it. */
const seen = (page: Page, text: string) =>
  page.getByText(text, { exact: true }).filter({ visible: true }).first();

async function escapeDialog(page: Page): Promise<void> {
  const dialog = page.getByRole('dialog');
  await expect(dialog).toBeVisible();
  // It listens to the keyboard only once it has come in.
  await expect(async () => {
    await page.keyboard.press('Escape');
    await expect(dialog).toBeHidden({ timeout: 500 });
  }).toPass();
}

test('whoever signed in is still in after a restart, also without the server', async ({
  page,
  fail,
}) => {
  const { enterMobile, signIn, isIn } = await start(page);
  const { mobile, password, first_name, last_name } = people.athlete;
  await enterMobile(mobile);
  await signIn(password);
  await isIn();
  await page.reload();
  await expect(seen(page, first_name)).toBeVisible();
  await expect.poll(() => keptTexts(page)).toContain(last_name);
  await fail({ match: '/api/*', drop: true });
  await page.reload();
  await expect(seen(page, first_name)).toBeVisible();
});

for (const [name, refusals, outcome] of [
  ['a session that the server refuses once goes on', 1, 'isIn'],
  ['a session that the server refuses again is over', 2, 'isOut'],
] as const) {
  test(name, async ({ page, sandbox, fail }) => {
    const app = await enter(page, sandbox, 'athlete');
    const asked = () => sandbox.log.filter(({ method, path }) => `${method} ${path}` === ME);
    const before = asked().length;
    await fail({ match: ME, status: 401, times: refusals });
    await page.reload();
    await expect.poll(() => asked().length).toBe(before + 2);
    await app[outcome]();
  });
}

test('an open app leads to sign-in once the server has ended the session', async ({
  page,
  sandbox,
  fail,
}) => {
  const { button, isOut } = await enter(page, sandbox, 'athlete');
  await button('headerParity.settings').click();
  await button('athleteSettings.menu.zones').click();
  await fail({ match: '/api/v1/*', status: 401 });
  await button('display.sc747d8f2b91c').click();
  await isOut();
});

test('a coach who started without the server finds name and athletes once it is back', async ({
  page,
  sandbox,
  fail,
  reconnect,
}) => {
  await fail({ match: 'GET /api/*', drop: true });
  const { button } = await enter(page, sandbox, 'coach');
  await expect(button('tabs.athletes')).toBeHidden();
  await reconnect();
  await expect(seen(page, people.coach.first_name)).toBeVisible();
  await expect(button('tabs.calendar')).toBeEnabled();
});

test('a coach finds an athlete however the name is written, and sees that one', async ({
  page,
  sandbox,
}) => {
  const { button, field } = await enter(page, sandbox, 'coach');
  const coach = page.getByRole('button', { name: 'رضا کاظمی', exact: true });
  const athlete = (name: string) =>
    page.getByRole('dialog').getByRole('button', { name, exact: true });
  await coach.click();
  await escapeDialog(page);
  await expect(athlete('سارا محمدی')).toBeHidden();
  await coach.click();
  await field('native.ncd9912901017').fill('مريم');
  await expect(athlete('سارا محمدی')).toBeHidden();
  await athlete('مریم احمدی').dblclick();
  await expect(seen(page, 'مریم')).toBeVisible();
  await button('headerParity.settings').click();
  await button('athleteSettings.menu.zones').click();
  await button('display.sc747d8f2b91c').click();
  await expect.poll(() => sandbox.log.at(-1)?.path).toBe(`${ZONES}103`);
});

test('a coach without athletes is told what to do first', async ({ page, sandbox, fail }) => {
  const body = { status: 'success', data: { athletes: [] } };
  await fail({ match: 'GET *get-athletes', status: 200, body });
  const { button, said } = await enter(page, sandbox, 'coach');
  const messages: string[] = [];
  page.on('dialog', (dialog) => {
    messages.push(dialog.message());
    void dialog.accept();
  });
  await expect(page.getByText(said('native.n6a94f778d072'))).toBeVisible();
  // Announced as disabled, they still tell why.
  for (const locked of ['tabs.calendar', 'fab.add']) {
    await expect(button(locked)).toBeDisabled();
    await button(locked).click({ force: true });
  }
  expect(messages).toEqual([said('tabs.coachLocked'), said('tabs.coachLocked')]);
  await expect(button('tabs.athletes')).toHaveAttribute('aria-pressed', 'true');
});

for (const [role, home, charts] of [
  ['athlete', 'tabs.home', false],
  ['coach', 'tabs.athletes', false],
  ['admin', 'tabs.home', true],
] as const) {
  test(`what is there for the ${role}`, async ({ page, sandbox }) => {
    const { button } = await enter(page, sandbox, role);
    const { first_name, last_name } = people[role];
    const isAthlete = role === 'athlete';
    const picker = page.getByRole('button', {
      name: `${first_name} ${last_name}`,
      expanded: false,
    });
    await expect(picker).toBeVisible({ visible: !isAthlete });
    await expect(button('deviceSync.connect')).toBeVisible({ visible: isAthlete });
    await expect(button(home)).toHaveAttribute('aria-pressed', 'true');
    await button('fab.add').click();
    await expect(button('native.n055b04ab6432')).toBeVisible();
    await expect(button('tabs.charts')).toBeVisible({ visible: charts });
    await button(charts ? 'tabs.charts' : 'native.n055b04ab6432').click();
    await expect(button(home)).toHaveAttribute('aria-pressed', 'false');
  });
}

test('nothing of a user is left after the sign-out', async ({ page, sandbox }) => {
  const { button, isOut, enterMobile, signIn } = await enter(page, sandbox, 'athlete');
  const { mobile, last_name } = people.athlete;
  await expect.poll(() => keptTexts(page)).toContain(last_name);
  await button('headerParity.settings').click();
  page.on('dialog', (dialog) => void dialog.accept());
  await button('native.nf449b26d0af6').click();
  await isOut();
  const left = await keptTexts(page);
  for (const trace of [mobile, last_name, 'sandbox-']) expect(left).not.toContain(trace);
  await page.reload();
  await isOut();
  await enterMobile(people.admin.mobile);
  await signIn(people.admin.password);
  await expect(seen(page, people.admin.first_name)).toBeVisible();
  await expect(page.getByText(people.athlete.first_name)).toHaveCount(0);
});

for (const locale of ['fa', 'en'] as const) {
  test(`tabs, shortcuts and the way back (${locale})`, async ({ page, sandbox }) => {
    const { button } = await enter(page, sandbox, 'athlete', locale);
    for (const tab of [...TABS, ...TABS]) {
      await button(tab).click();
      await expect(button(tab)).toHaveAttribute('aria-pressed', 'true');
    }
    const note = button('native.n97d58681dead');
    await button('fab.add').click();
    await expect(note).toBeVisible();
    await page.keyboard.press('Escape');
    await expect(note).toBeHidden();
    await expect(button('tabs.records')).toHaveAttribute('aria-pressed', 'true');
    await button('fab.add').click();
    await note.dblclick();
    await expect(note).toBeHidden();
    await expect(button('tabs.calendar')).toHaveAttribute('aria-pressed', 'true');
    await button('headerParity.back').click();
    await expect(button('headerParity.back')).toBeHidden();
    await expect(button('tabs.records')).toHaveAttribute('aria-pressed', 'true');
  });
}

test('a new profile photo, and a message when it is refused', async ({ page, sandbox, fail }) => {
  const { button, said } = await enter(page, sandbox, 'athlete');
  const photo = 'src/assets/Images/icon.png';
  const change = async () => {
    const choosing = page.waitForEvent('filechooser');
    await button('auditFixes.changePhoto').dblclick();
    await (await choosing).setFiles(photo);
  };
  await change();
  await expect(page.getByText(said('athleteSettings.photoUpdated'))).toBeVisible();
  await expect(button('auditFixes.changePhoto').locator('img')).toHaveCount(1);
  await button('dailyCheckin.close').click();
  await expect(page.getByText(said('athleteSettings.photoUpdated'))).toBeHidden();
  await fail({ match: 'POST *update-profile-image*', status: 500 });
  await change();
  await expect(page.getByRole('alert')).toContainText(said('athleteSettings.error.uploadFailed'));
  const uploads = sandbox.log.filter(({ path }) => path.includes('update-profile-image'));
  expect(uploads).toHaveLength(2);
});

test('what failed to load is loaded on request, and the log knows why it failed', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  const { button } = await enter(page, sandbox, 'athlete');
  await fail({ match: `GET ${ZONES}*`, status: 503 });
  await button('headerParity.settings').click();
  await button('athleteSettings.menu.zones').click();
  await button('display.sc747d8f2b91c').click();
  const retry = button('native.n8ea79cd585d1');
  await expect(retry).toBeVisible();
  await recover();
  await retry.click();
  await expect(seen(page, 'Andy Coggan (7)')).toBeVisible();

  // Whatever lies in the corner gets the taps as well.
  const tap = () => page.getByTestId('log-viewer-target').tap({ force: true });
  for (let taps = 0; taps < 9; taps += 1) await tap();
  await expect(page.getByText(/Debug Logs/)).toBeHidden();
  await tap();
  await expect(page.getByText(/Debug Logs \(1\/1\)/)).toBeVisible();
  await expect(page.getByRole('dialog').getByText(/^503 /)).toBeVisible();
  await escapeDialog(page);
  await expect(seen(page, 'Andy Coggan (7)')).toBeVisible();
});

test('a screen that a weak connection kept away leaves the others, and opens on the next try', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  const { button, said } = await enter(page, sandbox, 'athlete');
  expectedErrors.push(/net::ERR_FAILED/);
  await page.route('**/*.js', (route) => route.abort());
  await button('headerParity.settings').click();
  await expect(page.getByRole('heading')).toHaveText(said('uiStates.connectionTitle'));
  await expect(button('tabs.calendar')).toBeVisible();
  await page.unroute('**/*.js');
  await button('native.n8ea79cd585d1').click();
  await expect(button('settings.language')).toBeVisible();
});

test('a start says that storage keeps silent, and goes on in its language once that answers', async ({
  page,
  sandbox,
}) => {
  await enter(page, sandbox, 'athlete', 'en');
  await page.clock.install();
  await page.addInitScript(() => {
    const open = indexedDB.open.bind(indexedDB);
    indexedDB.open = (...name) => {
      const asked = {} as IDBOpenDBRequest;
      addEventListener('storage-answers', () => {
        const answer = open(...name);
        answer.onsuccess = () =>
          asked.onsuccess?.call(Object.assign(asked, { result: answer.result }), new Event(''));
      });
      return asked;
    };
  });
  await page.reload();
  const silence = page.getByText(reader(page).said('splash.silentStorage.title'));
  await expect(async () => {
    await page.clock.runFor(5000);
    await expect(silence).toBeVisible({ timeout: 300 });
  }).toPass();
  await page.evaluate(() => dispatchEvent(new Event('storage-answers')));
  const { said, isIn } = reader(page, 'en');
  await isIn();
  await expect(page.getByText(said('ring.connectTitle'))).toBeVisible();
});
