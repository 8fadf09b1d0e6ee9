/*
 * Checks the cards by the texts, roles and labels they render, and calls the helpers for shares,
 * step texts and metric icons directly. The English and Persian texts are loaded once, before the
 * tests. The locale is shared by all tests here, which expect English, so one that changes it has
 * to set it back. Cards are drawn with "draw", which has to be awaited before anything is looked
 * up.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import type { ReactElement } from 'react';
import { beforeAll, describe, expect, test, vi } from 'vitest';
import type { StructureStep } from '#/backend/types';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import { intervals } from '../workouts.fixture';
import { ComparisonTable } from './ComparisonTable';
import { workoutMetricForLabel } from './metricIcons';
import { StatsTable } from './StatsTable';
import { StructureSteps } from './StructureSteps';
import { fmtStepLength, fmtStepTargets } from './stepTexts';
import { zoneShares } from './zoneShares';

beforeAll(async () => {
  // Persian is loaded here as well, because the last test switches to it without loading anything.
  for (const locale of ['en', 'fa'] as const) {
    await loadTexts(locale, 'start');
    await loadTexts(locale, 'app');
  }
  setRuntimeLocale('en');
});

/** Cards first ask whether motion is reduced. */
const draw = (element: ReactElement) => act(async () => render(element));

test('every zone has its share, and whatever time was spent in one is seen', () => {
  // One time is a string, and it has to be added as a number: 0 + 30 + 3630 = 3660 seconds, which
  // is 01:01:00.
  const times = [0, 30, '3630'].map((time_in_seconds) => ({ time_in_seconds }));
  const { total, shares } = zoneShares(times);
  expect(total).toBe('01:01:00');
  expect(shares.map(({ time }) => time)).toEqual(['00:00', '00:30', '01:00:30']);
  expect(shares.map(({ percent }) => Math.round(percent))).toEqual([0, 1, 99]);
  // A zone without time gets no bar, while the 0.8 percent of the second one is widened to 2.
  expect(shares.map(({ bar }) => Math.round(bar))).toEqual([0, 2, 99]);
  // A stored share above 100 is held at 100, and a zone that states neither time nor share comes
  // out as 1 percent.
  expect(zoneShares([{ percent_in_zone: 120 }, {}]).shares).toMatchObject([
    { percent: 100, bar: 100 },
    { percent: 1, bar: 2 },
  ]);
});

describe('the steps of a workout', () => {
  // A unit outweighs the workout's metric, so 5400 seconds reads as time even in a distance
  // workout. Without a unit the metric decides: 20 becomes minutes under "duration", while 5 stays
  // a bare number under "distance".
  test.each<[StructureStep['length'], string | undefined, string]>([
    [{ value: 5400, unit: 'second' }, 'distance', '1 hr 30 min'],
    [{ value: 2.5, unit: 'Minute' }, undefined, '2 min 30 sec'],
    [{ value: 20 }, 'duration', '20 min'],
    [{ value: 0, unit: 's' }, undefined, '0 min'],
    [{ value: 400, unit: 'Meter' }, 'duration', '400 Meter'],
    [{ value: 5, unit: '' }, 'distance', '5'],
    [undefined, 'duration', ''],
  ])('a length of %j in a %s workout reads "%s"', (length, metric, text) => {
    expect(fmtStepLength({ length }, metric)).toBe(text);
  });

  test('a target names its own metric, else the workout’s', () => {
    // With these, 90–100 percent is 180–200 bpm of the maximum heart rate and 225–250 W of the
    // FTP.
    const thresholds = { ftp: 250, maxHr: 200 };
    const target = { minValue: 90, maxValue: 100, type: 'percentOfMaxHr' };
    // The type "power" names no percentage, so that target falls back to the workout's
    // percentOfFtp.
    const read = (type: string) =>
      fmtStepTargets({ targets: [{ ...target, type }] }, 'percentOfFtp', thresholds);
    expect(read('percentOfMaxHr')).toBe('90–100 % Max HR (180–200 bpm)');
    expect(read('power')).toBe('90–100 % FTP (225–250 W)');
    expect(fmtStepTargets({ targets: [{ minValue: null }] })).toBe('');
  });

  test('a repetition is said once, before its steps', async () => {
    const { container } = await draw(<StructureSteps {...intervals} />);
    // The text of the whole card in document order, so comparing positions shows what comes first.
    const texts = container.textContent ?? '';
    expect(texts.match(/Repeat ×4/g)).toHaveLength(1);
    expect(texts.indexOf('Warm up')).toBeLessThan(texts.indexOf('Repeat'));
    expect(texts.indexOf('Repeat')).toBeLessThan(texts.indexOf('Threshold'));
  });

  test('say that one lasts until the lap button is pressed, not what length it has', async () => {
    // The stored length of 1 second would read "1 sec" if the open duration, here the string
    // "true", were not looked at first.
    const steps = [{ name: 'Easy', length: { value: 1, unit: 'second' }, openDuration: 'true' }];
    await draw(<StructureSteps structure={[{ type: 'step', steps }]} />);
    expect(screen.getByText('Open')).toBeTruthy();
    expect(screen.queryByText('1 sec')).toBeNull();
  });
});

test('a row of figures is one thing for screen readers, unless it is typed into', async () => {
  const heart = { caption: 'Heart rate', label: 'bpm', min: 101, avg: 150, max: 187 };
  // The null and the dash are both left out of the spoken sentence, which then holds only the
  // average.
  const power = { caption: 'Power', label: 'W', min: null, avg: 180, max: '—' };
  const typed = { ...heart, caption: 'Cadence', onChangeAvg: vi.fn() };
  await draw(<StatsTable rows={[heart, power, typed]} />);
  // Two labels for three rows: the single callback of the cadence row keeps it from being spoken
  // as a whole.
  expect(screen.getAllByRole('img').map((row) => row.getAttribute('aria-label'))).toEqual([
    'Heart rate: minimum 101, average 150, maximum 187 bpm',
    'Power: average 180 W',
  ]);
  expect(screen.getByRole('textbox', { name: 'Cadence · Avg' })).toBeTruthy();
});

test('a cell with a callback is a field, which hands over what is typed', async () => {
  const onChangeDone = vi.fn();
  // The planned 0 is a real value and has to appear as 0, not as an empty cell.
  const row = { label: 'TSS', planned: 0, done: '', onChangeDone };
  const { rerender } = await draw(<ComparisonTable rows={[row]} />);
  fireEvent.change(screen.getByRole('textbox', { name: 'TSS · Done' }), {
    target: { value: '۷۲٫۵' },
  });
  // Persian digits and the Persian decimal sign arrive unchanged; turning them into a number is
  // left to the caller.
  expect(onChangeDone).toHaveBeenCalledWith('۷۲٫۵');
  expect(screen.getByText('0')).toBeTruthy();
  // The callback is still passed, yet with plannedOnly both the field and the column of
  // differences are gone.
  rerender(<ComparisonTable plannedOnly rows={[row]} />);
  expect(screen.queryByRole('textbox')).toBeNull();
  expect(screen.queryByText('Difference')).toBeNull();
});

test('a metric is known by its name in the language of the app', () => {
  expect(workoutMetricForLabel('Distance')?.icon).toBe('mci/map-marker-distance');
  setRuntimeLocale('fa');
  // Labels are compared with the texts of the current language, so the English name is no longer
  // known.
  expect(workoutMetricForLabel('Distance')).toBeUndefined();
  expect(workoutMetricForLabel('سختی تمرین')?.icon).toBe('mci/speedometer');
  // The whole label has to match; a unit added to the name is enough to miss it.
  expect(workoutMetricForLabel('مسافت (km)')).toBeUndefined();
  setRuntimeLocale('en');
});
