/*
 * Charts of the gallery page are worked with fingers, mouse wheel and keys, without signing in.
 * What a chart has chosen is read from the aria-valuetext of its slider, and whether the page
 * moved from the scrollTop of the gallery. The tests compare these before and after a gesture, so
 * the order of readings and gestures matters. Expected distances follow from the pixels that the
 * fingers cover.
 */
import { drag, dragAfter, type Finger } from './fingers.ts';
import { expect, test } from './fixtures.ts';

test('fingers along a chart choose a day, across it scroll the page, and two enlarge', async ({
  page,
}) => {
  await page.goto('/gallery?part=chartParts&locale=en');
  const chart = page.getByRole('slider').nth(1);
  await chart.scrollIntoViewIfNeeded();
  const { x, y } = (await chart.boundingBox()) ?? { x: 0, y: 0 };
  // Turns a place within the chart into one on the page. The box is measured once, so these places
  // hold only while the page stays unscrolled.
  const at = (right: number, down: number): Finger => [x + right, y + down];
  const scrolled = () => page.getByTestId('gallery').evaluate((view) => view.scrollTop);
  const read = () => chart.getAttribute('aria-valuetext');
  // The day stands before " ·" and becomes milliseconds. A text without a readable date gives NaN,
  // which is neither less nor greater than any day, so the checks fail.
  const chosen = async () => new Date((await read())?.split(' ·')[0] ?? '').getTime();

  const start = await scrolled();
  const last = await chosen();
  // Goes 90 to the right and 30 down: mostly along the chart, so the page must not follow the part
  // that goes down.
  await drag(page, [at(100, 100), at(190, 130)]);
  await expect.poll(chosen).toBeLessThan(last);
  expect(await scrolled()).toBe(start);
  const middle = await chosen();
  await chart.press('ArrowRight');
  expect(await chosen()).toBeGreaterThan(middle);

  // The same way along the chart is shorter in time once it is enlarged.
  const wayOf = async () => {
    await chart.tap({ position: { x: 150, y: 100 } });
    const from = await chosen();
    await chart.tap({ position: { x: 200, y: 100 } });
    return (await chosen()) - from;
  };
  const whole = await wayOf();
  // The fingers start 30 apart (160 and 190) and end 170 apart (90 and 260), more than five times
  // as far. The same 50 pixels should then cover less than a third of the time.
  await drag(page, [at(160, 100), at(90, 90)], [at(190, 100), at(260, 130)]);
  expect(await scrolled()).toBe(start);
  await expect.poll(wayOf).toBeLessThan(whole / 3);

  // Straight up by 120, across the chart, which is left to the page.
  await drag(page, [at(150, 150), at(150, 30)]);
  await expect.poll(scrolled).toBeGreaterThan(start + 50);
});

test('the wheel enlarges a chart around the mouse while the control key is held', async ({
  page,
}) => {
  await page.goto('/gallery?part=load&locale=en');
  const chart = page.getByRole('slider').first();
  await chart.scrollIntoViewIfNeeded();
  await chart.hover({ position: { x: 250, y: 100 } });
  const day = async () => (await chart.getAttribute('aria-valuetext'))?.split('.')[0];
  const pointed = await day();
  await page.keyboard.down('Control');
  for (let turn = 0; turn < 5; turn += 1) await page.mouse.wheel(0, -100);
  await page.keyboard.up('Control');
  await expect(page.getByRole('button', { name: 'Show whole range' })).toBeVisible();
  // The mouse has not moved, so the same day under it means that the chart grew around that point.
  expect(await day()).toBe(pointed);
});

test('in full screen a chart stands turned on an upright phone, and so do its gestures', async ({
  page,
}) => {
  await page.goto('/gallery?part=load&locale=en');
  await page.getByRole('button', { name: 'Enlarge' }).first().click();
  const chart = page.getByTestId('chart-landscape-canvas').getByRole('slider');
  // Without a box this is NaN, and the comparisons fail instead of passing by chance.
  const left = async () => (await chart.boundingBox())?.x ?? Number.NaN;
  const before = await left();
  // What is further down lies to the left.
  for (let turn = 0; turn < 2; turn += 1)
    await drag(page, [
      [60, 400],
      [340, 400],
    ]);
  await expect.poll(left).toBeGreaterThan(before + 200);
  await drag(page, [
    [340, 400],
    [20, 400],
  ]);
  await expect.poll(left).toBe(before);

  const day = async () =>
    new Date((await chart.getAttribute('aria-valuetext'))?.split('.')[0] ?? '');
  // Time runs down the screen here: the finger below keeps its distance from the left edge and
  // moves from 200 to 700, which has to give a later day.
  await chart.tap({ position: { x: 100, y: 200 } });
  const early = await day();
  await drag(page, [
    [200, 200],
    [200, 700],
  ]);
  expect((await day()).getTime()).toBeGreaterThan(early.getTime());

  await page.keyboard.press('Escape');
  // Closing gives the focus back to the button that opened the full screen.
  await expect(page.getByRole('button', { name: 'Enlarge' }).first()).toBeFocused();
});

test('a finger that has rested chooses a stretch of a workout while the page stands still', async ({
  page,
}) => {
  await page.goto('/gallery?part=stream&locale=en');
  const chart = page.getByRole('slider').first();
  const selection = page.getByTestId('selection').first();
  await chart.scrollIntoViewIfNeeded();
  const { x, y, width } = (await chart.boundingBox()) ?? { x: 0, y: 0, width: 0 };
  const scrolled = () => page.getByTestId('gallery').evaluate((view) => view.scrollTop);
  const start = await scrolled();

  // The finger rests before it moves. Its way then goes up by 90 as well, and the page still has
  // to stay.
  await dragAfter(page, 1000, [
    [
      [x + 100, y + 150],
      [x + 200, y + 60],
    ],
  ]);
  await expect(selection).not.toHaveText('nothing selected');
  expect(await scrolled()).toBe(start);
  const [first = 0, last = 0] = (await selection.textContent())?.split(' – ').map(Number) ?? [];
  // Six hours on the whole width.
  expect((last - first) / 21_600).toBeCloseTo(100 / (width - 8), 2);

  // Its last handle moves along; across it the page scrolls.
  await drag(page, [
    [x + 205, y + 118],
    [x + 255, y + 125],
  ]);
  await expect(selection).toHaveText(new RegExp(`^${first} – `));
  await expect(selection).not.toHaveText(`${first} – ${last}`);
  await page.getByRole('button', { name: 'Clear' }).click();
  await expect(selection).toHaveText('nothing selected');
});
