import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';
import { enter, type reader } from './people.ts';

const menu = {
  heart_rate: 'display.s048e35d22100',
  power: 'display.sc747d8f2b91c',
  speed: 'display.s129441406507',
};
type Kind = keyof typeof menu;

// A press waits until the page stands still, and there are many.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

const CUSTOM = 'athleteSettings.powerEditor.custom';

/** The zones of a kind, and what people do with them. */
async function openZones(
  page: Page,
  { said, button, field }: ReturnType<typeof reader>,
  kind: Kind,
) {
  await button('headerParity.settings').click();
  await button('athleteSettings.menu.zones').click();
  await button(menu[kind]).click();
  const press = (name: string) => button(`athleteSettings.${name}`).click();
  const editName = said('athleteSettings.powerEditor.editName');
  return {
    press,
    /** Waits for the texts, whatever marks keep their letters in order. */
    async shows(...texts: string[]) {
      const shown = async () =>
        (await page.locator('body').innerText()).replace(/[\u200E\u200F\u2060-\u2069]/g, '');
      for (const text of texts) await expect.poll(shown, { intervals: [100] }).toContain(text);
    },
    async fill(typed: Record<string, string>) {
      for (const [name, text] of Object.entries(typed))
        await field(`athleteSettings.${name}`).fill(text);
    },
    async choose(method: string) {
      await page.getByRole('button', { name: said('athleteSettings.powerEditor.method') }).click();
      await page.getByRole('radio', { name: method }).click();
    },
    async rename(zone: string, name: string) {
      const row = (now: string) =>
        page.getByRole('button', { name: `${editName} · ${now}`, exact: true });
      await row(zone).click();
      await page.getByRole('textbox', { name: editName }).fill(name);
      await press('powerEditor.saveNames');
      // Nothing can be changed until the zones were read again.
      await expect(row(name)).toBeEnabled();
    },
    /** Opens the panel of custom zones, and types their threshold. */
    async customize(threshold: string, text: string) {
      await button(CUSTOM).click();
      const name = `${said(CUSTOM)} · ${said(`athleteSettings.${threshold}`)}`;
      await page.getByRole('textbox', { name, exact: true }).fill(text);
    },
    async add(zoneName: string, min: string, max: string) {
      await this.fill({
        'powerEditor.zoneName': zoneName,
        'powerEditor.min': min,
        'powerEditor.max': max,
      });
      await press('powerEditor.add');
    },
  };
}

interface Case {
  kind: Kind;
  methods: { name: string; typed: Record<string, string>; shown: string[] }[];
  calculated: string;
  threshold: [field: string, text: string];
  custom: { bounds: [string, string]; shown: string };
}

const cases: Case[] = [
  {
    kind: 'heart_rate',
    methods: [
      {
        name: 'اندی کوگان',
        typed: { 'trainingEditor.lthr': '۱۷۰', 'trainingEditor.maxHr': '190' },
        shown: ['0 – 117 ضربه در دقیقه', '181 – 190 ضربه در دقیقه'],
      },
      { name: 'جو فریل', typed: {}, shown: ['0 – 145 ضربه در دقیقه', '171 – 190'] },
    ],
    calculated: 'نواحی ضربان قلب محاسبه شد',
    threshold: ['trainingEditor.lthr', '170'],
    custom: { bounds: ['60', '85'], shown: '102 – 144 ضربه در دقیقه' },
  },
  {
    kind: 'power',
    methods: [
      {
        name: 'British Cycling',
        typed: { 'powerEditor.ftpLabel': '۲۵۰' },
        shown: ['0 تا 150 وات', '264 وات و بیشتر'],
      },
      { name: 'Andy Coggan', typed: {}, shown: ['0 تا 138 وات', '376 وات و بیشتر'] },
    ],
    calculated: 'نواحی ذخیره شد',
    threshold: ['powerEditor.ftpLabel', '250'],
    custom: { bounds: ['76', '90'], shown: '190 تا 225 وات' },
  },
  {
    kind: 'speed',
    methods: [
      {
        name: 'مسافت و زمان',
        typed: { 'trainingEditor.race5': '25:00', 'trainingEditor.race10': '۵۲:۰۰' },
        shown: ['ذخیره‌شده: 5:20', '6:51 دقیقه بر کیلومتر و کندتر', '5:17 – 3:33'],
      },
      {
        name: 'پیس آستانه',
        typed: { 'trainingEditor.threshold': '5:15' },
        shown: ['ذخیره‌شده: 5:15', '6:44 دقیقه بر کیلومتر و کندتر', '5:12 – 3:30'],
      },
    ],
    calculated: 'نواحی سرعت محاسبه شد',
    threshold: ['trainingEditor.threshold', '5:15'],
    custom: { bounds: ['2.5', '3.2'], shown: '6:40 – 5:13 دقیقه بر کیلومتر' },
  },
];

for (const { kind, methods, calculated, threshold, custom } of cases) {
  test(`an athlete's own zones: ${kind}`, async ({ page, sandbox }) => {
    const app = await enter(page, sandbox, 'athlete');
    const { button } = app;
    let zones = await openZones(page, app, kind);
    const again = async (...texts: string[]) => {
      await page.reload();
      await app.isIn();
      zones = await openZones(page, app, kind);
      await zones.shows(...texts);
    };

    for (const { name, typed, shown } of methods) {
      await zones.choose(name);
      await zones.fill(typed);
      await zones.press('powerEditor.calculate');
      await zones.shows(calculated, ...shown);
    }
    // Nothing is left to be lost.
    await button('headerParity.back').click();
    await button(menu[kind]).click();
    await zones.shows(...(methods.at(-1)?.shown ?? []));
    await zones.rename('تمپو', 'Comfort');
    await zones.shows('نواحی ذخیره شد');
    await again('Comfort', ...(methods.at(-1)?.shown ?? []));

    await zones.customize(...threshold);
    await zones.add('آرام', ...custom.bounds);
    await zones.press('powerEditor.saveCustom');
    await zones.shows('نواحی سفارشی ذخیره شد', 'تعداد: 1', custom.shown);
    await again('آرام', 'تعداد: 1', custom.shown);
  });
}

test('a coach changes the zones of the selected athlete, and of no other', async ({
  page,
  sandbox,
}) => {
  const app = await enter(page, sandbox, 'coach');
  const ftp = app.field('athleteSettings.powerEditor.ftpLabel');
  await app.choose('رضا کاظمی', 'علی رضایی');
  const zones = await openZones(page, app, 'power');
  await expect(ftp).toHaveValue(/\d/);
  const before = await ftp.inputValue();
  await ftp.fill('333');
  await zones.customize('powerEditor.ftpLabel', '333');
  await zones.add('مال علی', '50', '60');

  // What was typed is asked about, and a question without an answer changes nothing.
  await app.choose('علی رضایی', 'مریم احمدی');
  await expect(ftp).toHaveValue('333');
  page.on('dialog', (question) => question.accept());
  await app.choose('علی رضایی', 'مریم احمدی');
  await expect(page.getByText('مال علی')).toBeHidden();
  await expect(ftp).not.toHaveValue('333');
  await ftp.fill('200');
  await zones.press('powerEditor.calculate');
  await zones.shows('301 وات و بیشتر');
  await zones.rename('تمپو', 'Comfort');
  await zones.shows('نواحی ذخیره شد', 'Comfort');
  await zones.customize('powerEditor.ftpLabel', '200');
  await zones.add('آرام', '50', '60');
  await zones.press('powerEditor.saveCustom');
  await zones.shows('100 تا 120 وات');
  const changes = sandbox.log.filter(({ method, path }) => method !== 'GET' && /zone/.test(path));
  expect(changes.map(({ path }) => path)).toEqual([
    '/api/v1/mobile/user/103/calculate-zones',
    '/api/v1/mobile/user/103/update-zone-labels',
    '/api/v1/mobile/account/create-athlete-zones/103',
  ]);

  await app.choose('مریم احمدی', 'علی رضایی');
  await expect(ftp).toHaveValue(before);
  await expect(page.getByText('آرام')).toBeHidden();
});

for (const [locale, zone, range] of [
  ['en', 'Neuromuscular', '376 W and above'],
  ['ar', 'الجهد العصبي العضلي', '376 واط فأكثر'],
] as const) {
  test(`zones in another language: ${locale}`, async ({ page, sandbox }) => {
    const app = await enter(page, sandbox, 'athlete', locale);
    const zones = await openZones(page, app, 'power');
    await zones.fill({ 'powerEditor.ftpLabel': '0' });
    await zones.press('powerEditor.calculate');
    await expect(app.alert).toHaveText(app.said('athleteSettings.powerEditor.invalidFtp'));
    await zones.fill({ 'powerEditor.ftpLabel': '250' });
    await zones.press('powerEditor.calculate');
    await zones.shows(app.said('athleteSettings.trainingEditor.namesSaved'), zone, range);
    // Each name and each end is said with the zone that it belongs to.
    const row = page.getByRole('button', { name: zone });
    await expect(row).toHaveAccessibleDescription(new RegExp(range));
    await app.button(CUSTOM).click();
    const minimum = app.field('athleteSettings.powerEditor.min');
    const newZone = app.said('athleteSettings.powerEditor.addZone');
    await expect(minimum).toHaveAccessibleDescription(newZone);
    await page.getByTestId('zone-help-button').click();
    await zones.shows(app.said('zoneEducation.power'));
    await app.button('zoneEducation.close').last().click();
    await expect(page.getByText(app.said('zoneEducation.usage'))).toBeHidden();
  });
}
