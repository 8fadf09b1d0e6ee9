/*
 * Checks how the metrics of a run become sensor figures and tiles, using English texts and the
 * shared run fixture. Values are compared as formatted strings.
 */
import { beforeAll, expect, test } from 'vitest';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import { run } from '../workouts.fixture';
import { readRunningSensors } from './runningSensors';
import { runningTiles } from './runningTiles';

beforeAll(async () => {
  await loadTexts('en', 'app');
  setRuntimeLocale('en');
});

test('a sensor counts as soon as one of its figures is known', () => {
  // Null and an empty text are no figures, so power counts as missing like cadence. One sensor
  // present and nine missing make ten.
  const metrics = { heart_rate: { avg: '151.4' }, power: { min: null, max: '' }, cadence: null };
  const { present, missing } = readRunningSensors(metrics);
  expect(present).toMatchObject([{ key: 'heart_rate', min: null, avg: '151', max: null }]);
  expect(missing).toHaveLength(9);
});

test('the tiles of a run', () => {
  // Joins value and unit; the trim covers tiles without a unit.
  const read = (withSteps: boolean) =>
    runningTiles(run.running_metrics, withSteps).map(({ value, unit }) =>
      `${value} ${unit}`.trim(),
    );
  expect(read(true)).toEqual([
    ...['5:32 min/km', '5:26 min/km', '4:30 min/km', '104.2', '83.2%', '1,103 kcal', '15,512'],
    ...['16.32 km', '142 m', '139 m', '3.8', '0.6'],
  ]);
  expect(read(false)).toHaveLength(11);
  // A threshold of 0 reads as unknown, and ten tiles stay with a dash while two of the twelve
  // above are left out.
  const unknown = runningTiles({ load: { threshold_value: 0 } }, true);
  expect(unknown.map(({ value }) => value)).toEqual(Array(10).fill('—'));
});
