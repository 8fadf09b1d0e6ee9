import type { Page } from '@playwright/test';
import { expect, type Sandbox, test } from './fixtures.ts';
import { enter, openRoute, type reader, sleep } from './people.ts';
import { dayFromNow, plan } from './plans.ts';

// A press waits until the page stands still, and there are many.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

type App = ReturnType<typeof reader>;

const TITLE = 'Second try';
const DAY_MS = 86_400_000;

/** A day as routes hold it: 1405/01/05. */
function routeDay(days: number): string {
  const calendar = new Intl.DateTimeFormat('en-u-ca-persian-nu-latn', {
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
  });
  const parts = calendar.formatToParts(new Date(`${dayFromNow(days)}T12:00:00`));
  const part = (type: string) => parts.find((each) => each.type === type)?.value;
  return [part('year'), part('month'), part('day')].join('/');
}

const quickRun = async (page: Page, { button }: App) => {
  await page.getByRole('button', { name: 'Run', exact: true }).click();
  await button('addWorkout.quick').click();
};

interface Form {
  route: string;
  /** What it is opened for, the first time and the second. */
  params?: (day: string, id: number) => object;
  /** What the user chooses the first time, without typing. */
  begin?: (page: Page, app: App) => Promise<void>;
  fill: (page: Page, app: App) => Promise<void>;
  save: string;
  /** What the server is to get. */
  sent: (day: string, id: number) => [path: string, body: string];
}

const named = (field: string) => (_: Page, app: App) => app.field(field).fill(TITLE);

const forms: Form[] = [
  {
    route: 'add',
    begin: quickRun,
    async fill(page, app) {
      await quickRun(page, app);
      await app.field('measurePicker.workoutName').fill(TITLE);
    },
    save: 'manualEntry.savePlan',
    sent: (day) => ['/create-workout', `"workout_day":"${day} `],
  },
  {
    route: 'workoutForm',
    params: (_, id) => ({ data: { route: 'calendar', id } }),
    begin: (_, { field }) => expect(field('measurePicker.workoutName')).toHaveValue('One'),
    fill: named('measurePicker.workoutName'),
    save: 'manualEntry.saveChanges',
    sent: (_, id) => [`/${id}`, TITLE],
  },
  {
    route: 'textForm',
    fill: named('native.ne89b98bf26d3'),
    save: 'dsControls.save',
    sent: (day) => ['/note', day],
  },
  {
    route: 'metricForm',
    fill: async (page) => page.getByRole('textbox', { name: 'Weight', exact: true }).fill('72'),
    save: 'native.n37abec340999',
    sent: (day) => ['/add-metric-data', `"date":"${day} `],
  },
  {
    route: 'eventForm',
    async fill(page, app) {
      await app.field('native.nad7654f6b84e').fill(TITLE);
      for (const select of ['native.n589818a6b352', 'native.n066bb49cdd7b']) {
        await page.getByRole('button', { name: app.said(select) }).click();
        await page.getByRole('radio').nth(1).click();
      }
    },
    save: 'dsControls.save',
    sent: (day) => ['/add-event', day],
  },
];

const writes = (sandbox: Sandbox) => sandbox.log.filter(({ method }) => method !== 'GET');

for (const { route, params, begin, fill, save, sent } of forms) {
  test(`what was opened for one day or record and is opened for another: ${route}`, async ({
    page,
    sandbox,
  }) => {
    const app = await enter(page, sandbox, 'athlete', 'en');
    const ids = [await plan(sandbox, { title: 'One' }), await plan(sandbox, { title: 'Two' })];
    const open = (at: 0 | 1) => {
      const day = routeDay(at);
      const about = params?.(day, ids[at] ?? 0) ?? { data: { date: day } };
      return openRoute(page, 'calendarStack', route, about);
    };
    await open(0);
    await begin?.(page, app);
    await openRoute(page, 'homeTab', 'homeDashboard');
    await open(1);
    await fill(page, app);
    await app.button(save).click();
    const [path, body] = sent(dayFromNow(1), ids[1] ?? 0);
    const told = () =>
      writes(sandbox)
        .filter((call) => call.path.endsWith(path))
        .map((call) => JSON.stringify(call.body));
    await expect.poll(() => told().at(-1)).toContain(body);
    expect(told().filter((each) => /Second try|"72"/.test(each))).toHaveLength(1);
  });
}

test('what was typed for one day stays while a workout for another is saved', async ({
  page,
  sandbox,
}) => {
  const app = await enter(page, sandbox, 'athlete', 'en');
  const { button, field } = app;
  const name = field('measurePicker.workoutName');
  await openRoute(page, 'calendarStack', 'add', { data: { date: routeDay(0) } });
  await quickRun(page, app);
  await name.fill('First');
  await openRoute(page, 'calendarStack', 'textForm', { data: { date: routeDay(0) } });
  await openRoute(page, 'calendarStack', 'add', { data: { date: routeDay(1) } });
  await quickRun(page, app);
  await name.last().fill(TITLE);
  // The calendar is below the first.
  const asked = page.waitForEvent('dialog');
  page.once('dialog', (dialog) => dialog.dismiss());
  await button('manualEntry.savePlan').last().click();
  await asked;
  await expect(name).toHaveValue('First');
});

test('a draft of the assistant takes along nothing that was typed beside it', async ({
  page,
  sandbox,
}) => {
  const { button, field } = await enter(page, sandbox, 'athlete', 'en');
  await openRoute(page, 'calendarStack', 'add', { data: { date: routeDay(0) } });
  await quickRun(page, { button } as App);
  await field('measurePicker.workoutName').fill('First');
  const structure = { primaryIntensityMetric: 'percentOfFtp', structure: [] };
  const workout = { title: TITLE, workout_type: { id: 1, name: 'Run' }, structure };
  const data = { route: 'add', tab: 2, assistantDraft: { id: 1, workout }, date: routeDay(0) };
  await openRoute(page, 'calendarStack', 'workoutForm', { data });
  await expect(field('native.n650d47559dca')).toHaveValue(TITLE);
  const asked = page.waitForEvent('dialog');
  page.once('dialog', (dialog) => dialog.dismiss());
  await button('native.nc8e3687ad476').click();
  await asked;
  await expect.poll(() => writes(sandbox).at(-1)?.path).toMatch(/create-workout$/);
});

test('after a note that was saved late comes a new one', async ({ page, sandbox, fail }) => {
  const { button, field, said } = await enter(page, sandbox, 'athlete', 'en');
  const title = field('native.ne89b98bf26d3');
  const note = { data: { date: routeDay(0) } };
  await openRoute(page, 'calendarStack', 'textForm', note);
  await title.fill('First');
  await fail({ match: 'POST */note', delay: 2000 });
  await button('dsControls.save').click();
  await openRoute(page, 'homeTab', 'homeDashboard');
  await expect(page.getByText(said('native.n86a68c618943')).first()).toBeVisible();
  await openRoute(page, 'calendarStack', 'textForm', note);
  await expect(title).toHaveValue('');
});

test('what is left open overnight is for the new day, until something is typed', async ({
  page,
  sandbox,
}) => {
  await page.clock.install();
  await enter(page, sandbox, 'athlete', 'en');
  await openRoute(page, 'calendarStack', 'metricForm', { data: { date: routeDay(0) } });
  const weight = page.getByRole('textbox', { name: 'Weight', exact: true });
  const day = (days: number) => {
    const weekday = new Date(`${dayFromNow(days)}T12:00:00`).toLocaleDateString('en', {
      weekday: 'long',
    });
    return page.getByRole('button', { name: weekday });
  };
  await expect(weight).toBeVisible();
  await expect(day(0)).toBeVisible();
  await sleep(page, sandbox, Date.now() + DAY_MS);
  await expect(day(1)).toBeVisible();
  await weight.fill('72');
  await sleep(page, sandbox, Date.now() + 2 * DAY_MS);
  await expect(weight).toHaveValue('72');
  await expect(day(1)).toBeVisible();
});

test('a file that is chosen over midnight gets into its note', async ({ page, sandbox }) => {
  await page.clock.install();
  const { said } = await enter(page, sandbox, 'athlete', 'en');
  await openRoute(page, 'calendarStack', 'textForm', { data: { date: routeDay(0) } });
  const choosing = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: said('native.nac63cf889380') }).click();
  const choice = await choosing;
  await sleep(page, sandbox, Date.now() + DAY_MS);
  await choice.setFiles([{ name: 'map.txt', mimeType: 'text/plain', buffer: Buffer.from('Up') }]);
  await expect(page.getByText('map.txt')).toBeVisible();
});

test('what a coach typed for one athlete isn’t offered for another', async ({ page, sandbox }) => {
  const app = await enter(page, sandbox, 'coach', 'en');
  const { button, field, choose } = app;
  const name = field('measurePicker.workoutName');
  const add = { data: { date: routeDay(0) } };
  await button('tabs.calendar').click();
  await expect(page.getByTestId('calendar-agenda-workout-card').first()).toBeVisible();
  await openRoute(page, 'calendarStack', 'add', add);
  await quickRun(page, app);
  await name.fill('First');
  await openRoute(page, 'calendarStack', 'metricForm', add);
  await choose('سارا محمدی', 'علی رضایی');
  await openRoute(page, 'calendarStack', 'add', add);
  await expect(page.getByText(app.said('addCalendar.question'))).toBeVisible();
  await expect(name).toBeHidden();
});
