/*
 * Checks which figures a workout summary yields and how they read in English, from single fields
 * up to summaries that hold nothing usable.
 */
import { beforeAll, expect, test } from 'vitest';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import { figuresOf } from './figures';

// Units are translated texts, so English must be loaded and chosen before a case runs.
beforeAll(async () => {
  await loadTexts('en', 'app');
  setRuntimeLocale('en');
});

test.each([
  [{ distance: 57_640, total_time: '7500' }, ['57.6 km', '2:05:00']],
  [{ distance: '400', total_time: 754.6 }, ['400 m', '12:35']],
  [
    { distance: 9876, running_metrics: { avg_pace_seconds_per_km: 299.7 } },
    ['9.88 km', '5:00 /km'],
  ],
  [
    { np: 211.5, wkg: 3.456, max_power: '812', tss_actual: 88.4 },
    ['212 W', '88', '3.46 W/kg', '812 W'],
  ],
  [{ distance: 0, total_time: null, tss_actual: '', np: 'n/a' }, []],
])('the figures of %j', (workout, expected) => {
  // A tss has no unit, and its text would otherwise end in a space.
  const shown = figuresOf({ id: 1, ...workout }).map(({ value, unit }) =>
    `${value} ${unit}`.trim(),
  );
  expect(shown).toEqual(expected);
});
