/*
 * Checks the functions beneath the health screen: how values, changes and sources are worded,
 * which days a window covers, which source is selected and what is kept of a server's reply. The
 * two builders fill in whole objects, so that a test names only the fields it is about.
 */
import { beforeAll, expect, test } from 'vitest';
import { loadAppTexts, setRuntimeLocale } from '#/locale/translate';
import { healthSources, healthValue, healthWindow, selectedHealthSource } from './healthMetrics';
import { type HealthSeries, readHealthTrends } from './healthTrends';
import { changeText, latestReading } from './latestReading';
import { sourceOptions } from './seriesNames';

// The language is set before its texts are loaded, and the returned promise makes the tests wait
// for them.
beforeAll(() => {
  setRuntimeLocale('en');
  return loadAppTexts();
});

const series = (about: Partial<HealthSeries>): HealthSeries => ({
  id: 'a',
  metric: 'heart_rate',
  provider: 'whoop',
  context: 'rest',
  method: 'strap',
  aggregation: 'mean',
  unit: 'bpm',
  quality: 'estimated',
  points: [],
  ...about,
});
/**
 * The delta follows from the other two, 1000 for 9000 against 8000, and is null when either is
 * missing.
 */
const point = (date: string, value: number | null, baseline: number | null = null) => ({
  date,
  value,
  baseline,
  sample_count: 1,
  delta: value === null || baseline === null ? null : value - baseline,
});

// Seconds are rounded to the minute before they are split, so 3599 gives 1:00 and not 0:60, and
// hours run on past 24. Metres are shown as thousands. A small negative value that rounds to zero
// loses its sign.
test.each([
  [27_000, 's', '7:30'],
  [3599, 's', '1:00'],
  [90_000, 's', '25:00'],
  [1500, 'm', '1.50'],
  [72, 'bpm', '72'],
  [12_345.67, 'count', '12,345.7'],
  [-0.04, 'Cel', '0.0'],
  [null, 'bpm', '—'],
  [Number.NaN, 'm', '—'],
])('%s in %s reads %s', (value, unit, text) => expect(healthValue(value, unit)).toBe(text));

// The sign is decided after rounding, so −0.01 reads 0.0; a negative change has a true minus sign,
// not a hyphen.
test.each([
  [1.5, '+1.5'],
  [-2, '−2'],
  [0, '0'],
  [-0.01, '0.0'],
  [null, '—'],
])('a change of %s reads %s', (change, text) => expect(changeText(change, 'Cel')).toBe(text));

// The last day counts: 29 days of February and 1 March make 30. A Date counts as its local day,
// even ten minutes after midnight.
test.each([
  [7, '2024-03-10', '2024-03-04'],
  [30, '2024-03-01', '2024-02-01'],
  [1, new Date(2024, 2, 10, 0, 10), '2024-03-10'],
])('a window of %s days that ends %s', (days, end, from) =>
  expect(healthWindow(days, end).from).toBe(from),
);

test('sources stand in their order, and a chosen one without data is not replaced', () => {
  const all = [
    series({ id: 'other', provider: 'acme' }),
    series({ id: 'asleep', context: 'sleep' }),
    series({ id: 'awake' }),
    series({ id: 'ring', provider: 'qring', context: 'unknown', aggregation: 'sample' }),
    series({ id: 'steps', metric: 'activity.steps' }),
  ];
  const sources = healthSources(all, 'pulse');
  // Steps is another metric and drops out. The order doesn't follow the list: the ring moves from
  // fourth to first, rest comes before sleep, and the unfamiliar provider is last.
  expect(sources.map(({ id }) => id)).toEqual(['ring', 'awake', 'asleep', 'other']);
  expect(selectedHealthSource(sources, '')?.id).toBe('ring');
  expect(selectedHealthSource(sources, 'gone')).toBeUndefined();
  // The missing choice gets an entry of its own in front, which the picker can mark.
  expect(sourceOptions(sources, 'gone').map(({ label }) => label)).toEqual([
    'Previous source · unavailable',
    'Ring',
    'WHOOP · Rest · Average',
    'WHOOP · Sleep · Average',
    'acme',
  ]);
});

test('no two sources of a metric have one name', () => {
  const about = { provider: 'garmin', context: 'daily', aggregation: 'total' };
  // Provider, context and aggregation are the same in both, so only a part of the metric can tell
  // them apart.
  const sources = ['active', 'total'].map((kind) =>
    series({ ...about, id: kind, metric: `activity.${kind}_energy` }),
  );
  const names = sourceOptions(sources, undefined).map(({ label }) => label);
  expect(names).toEqual(['Garmin · Daily · Total · Active', 'Garmin · Daily · Total · Total']);
});

test('an odd series doesn’t take the others along', () => {
  const shown = { from: '2024-05-01', to: '2024-05-02' };
  // Fields in about replace those of the reply, while the window asked for stays the same.
  const read = (list: unknown, about = {}) =>
    readHealthTrends({ data: { schema_version: 1, ...shown, series: list, ...about } }, shown);
  // Out of order, with 2 May twice: one point is left for that day, with 62. The null and the
  // unreadable date are dropped, the text '4' becomes a number, and a missing count becomes 0.
  const points = [
    { date: '2024-05-02', value: '61.5' },
    null,
    { date: '2024-05-01', value: 60 },
    { date: '2024-05-02', value: 62, sample_count: '4' },
    { date: 'soon', value: 1 },
  ];
  // Only the last has both an id and points; its 7 becomes text and its unusable provider an empty
  // one.
  const odd = [
    null,
    'series',
    { id: 'no points' },
    { points: [] },
    { id: 7, provider: {}, points },
  ];
  expect(read(odd)?.series).toEqual([
    {
      id: '7',
      metric: '',
      provider: '',
      context: '',
      method: '',
      aggregation: '',
      unit: '',
      quality: '',
      points: [
        { date: '2024-05-01', value: 60, baseline: null, delta: null, sample_count: 0 },
        { date: '2024-05-02', value: 62, baseline: null, delta: null, sample_count: 4 },
      ],
    },
  ]);
  // An empty list is a valid answer. Something other than a list, another schema version or a
  // window that wasn't asked for rejects the whole reply.
  expect(read([])).not.toBeNull();
  expect(read({})).toBeNull();
  expect(read([], { schema_version: 2 })).toBeNull();
  expect(read([], { from: '2024-05-02' })).toBeNull();
});

test('the steps of a day that isn’t over aren’t held against whole days', () => {
  const points = [point('2024-05-01', 9000, 8000), point('2024-05-02', 500, 8100)];
  const steps = series({ aggregation: 'total', context: 'daily', unit: 'count', points });
  const { value, change } = latestReading(steps, '2024-05-02');
  expect([value, change]).toEqual(['500', '—']);
  expect(latestReading(steps, '2024-05-03').change).toBe('−7,600');
  // The same numbers as a sleep are compared on the day itself: 500 − 8,100 = −7,600.
  const night = { ...steps, context: 'sleep' };
  expect(latestReading(night, '2024-05-02').change).toBe('−7,600');
});
