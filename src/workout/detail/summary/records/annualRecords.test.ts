/*
 * Checks the two steps from server records to readable groups: annualRecordsForDisplay, which
 * chooses and converts entries, and groupAnnualRecords, which sorts and words them. The record
 * helper builds the entries, while run and ride supply the sport that these entries don't name.
 * English texts are loaded first, since the last test compares finished strings.
 */
import { beforeAll, expect, test } from 'vitest';
import type { AnnualRecordEntry, WorkoutRecord } from '#/backend/types';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import { annualRecordsForDisplay, groupAnnualRecords } from './annualRecords';

/**
 * The run is known by its fit_sport and the ride by the id of its workout_type, so both ways of
 * telling a sport are used.
 */
const run: Partial<WorkoutRecord> = { fit_sport: 1 };
const ride: Partial<WorkoutRecord> = { workout_type: { id: 2 } };

/**
 * The improvement of 1 is a filler that a conversion to pace has to replace.
 */
const record = (peak_type: string, value: number, previous_value: number, year = 2025) => ({
  year,
  peak_type,
  value,
  previous_value,
  improvement_percentage: 1,
});

beforeAll(async () => {
  await loadTexts('en', 'app');
  setRuntimeLocale('en');
});

test('a run’s speeds become paces', () => {
  // 3600 / 12 is 300 seconds and 3600 / 10 is 360; the gain is 60 of 360, or 16.67 percent.
  const [pace] = annualRecordsForDisplay([record('speed5min', 12, 10)], run);
  expect(pace).toMatchObject({
    peak_type: 'pace5min',
    value: 300,
    previous_value: 360,
    improvement_percentage: 16.67,
  });
});

// Each case holds its name, the records, the workout and the expected pairs of type and value, in
// order. At 15 km/h the pace is 240 seconds, which beats the 300 of 12 km/h.
test.each<[string, AnnualRecordEntry[], Partial<WorkoutRecord>, [string, number][]]>([
  [
    'the pace that the server sends itself',
    [record('speed5min', 12, 10), record('power5min', 300, 290), record('pace5min', 298, 310)],
    run,
    [
      ['power5min', 300],
      ['pace5min', 298],
    ],
  ],
  [
    'the faster of two, in the place of the first',
    [record('speed5min', 12, 10), record('powermax', 900, 890), record('speed5min', 15, 10)],
    run,
    [
      ['pace5min', 240],
      ['powermax', 900],
    ],
  ],
  [
    'the same distance of another year',
    [record('speed5min', 12, 10), record('speed5min', 15, 10, 2024)],
    run,
    [
      ['pace5min', 300],
      ['pace5min', 240],
    ],
  ],
  ['no pace without a former speed', [record('speed5min', 12, 0)], run, []],
  [
    'the speeds of a ride, not its paces',
    [record('speed5min', 42, 40), record('pace5min', 86, 90)],
    ride,
    [['speed5min', 42]],
  ],
])('shown is %s', (_, records, workout, expected) => {
  const shown = annualRecordsForDisplay(records, workout);
  expect(shown.map(({ peak_type, value }) => [peak_type, value])).toEqual(expected);
});

test('records are read by metric, the shortest first', () => {
  // The cadence of 85 is doubled to 170, while 180 is already in spm and stays. The type vam_x has
  // no text of its own, so it stands in for title and duration.
  const records = [
    record('power20min', 271.04, 264),
    record('cadence5min', 85, 80),
    { ...record('cadence1min', 180, 170), unit: 'spm' },
    record('powermax', 900, 890),
    record('vam_x', 1100, 1000),
  ];
  const read = groupAnnualRecords(records, run).map(({ title, rows }) => [
    title,
    ...rows.map(({ duration, record: best, previous }) => `${duration}: ${best} (${previous})`),
  ]);
  expect(read).toEqual([
    ['Power', 'Max: 900 W (890 W)', '20 min: 271 W (264 W)'],
    [
      'Running cadence',
      '1 min: 180 steps/min (170 steps/min)',
      '5 min: 170 steps/min (160 steps/min)',
    ],
    ['vam_x', 'vam_x: 1100 (1000)'],
  ]);
});
