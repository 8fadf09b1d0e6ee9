/*
 * Checks the two ways a workout is entered: the quick entry, which is validated and turned into
 * workout fields, and the fuller report of what was done, which becomes a draft to send. Typed
 * text goes in and exact fields or an error come out, so each table also shows what gets dropped.
 * The later tests go the other way, filling the report from a saved workout or from a quick entry.
 * Sports differ in what they take, which is why the same input can pass for one and fail for
 * another.
 */
import { describe, expect, test } from 'vitest';
import { estimatedEntryLoad } from '#/workout-model/entries/entryNumbers';
import {
  type ActualEntry,
  actualEntryDraft,
  actualEntryFromWorkout,
  creationActualDraft,
  emptyActualEntry,
} from './actualEntry';
import { type ManualEntryOptions, manualEntryError, manualEntryMetrics } from './manualEntry';

const [RUN, BIKE, SWIM, DAY_OFF, STRENGTH] = [1, 2, 3, 7, 9];
const done: ManualEntryOptions = { mode: 'completed', loadMethod: 'manual', load: '', rpe: null };
const planned: ManualEntryOptions = { ...done, mode: 'planned' };

// The figures fit hours times effort times ten: 45 minutes at 7 are 52.5, rounded to 53. One
// minute at effort 1 would come to 0.17 but counts as 1. A duration under a second, an effort of 0
// and a half effort give null.
test.each([
  [60, 6, 60],
  [45, 7, 53],
  [1, 1, 1],
  [0.005, 10, null],
  [30, 0, null],
  [30, 6.5, null],
])('%s minutes at effort %s are a load of %s', (minutes, rpe, load) => {
  expect(estimatedEntryLoad(minutes, rpe)).toBe(load);
});

describe('a quick entry', () => {
  // The last column is the first error found, or undefined for a valid entry. The 5 km of the
  // strength session don't count because that sport takes no distance, so it is treated as nothing
  // done. A week has 10,080 minutes, so 10,081 is one too many.
  test.each([
    ['nothing done', RUN, 0, 0, done, 'load'],
    ['a load alone', RUN, 0, 0, { ...done, load: '40' }, undefined],
    ['a distance that the sport has not', STRENGTH, 0, 5, done, 'load'],
    ['a rest day done', DAY_OFF, 0, 0, done, 'future'],
    ['a rest day planned', DAY_OFF, 0, 0, planned, undefined],
    ['half a load', RUN, 30, 0, { ...planned, load: '12.5' }, 'load'],
    ['a grouped load', RUN, 30, 0, { ...planned, load: '1,000' }, 'load'],
    ['more than a week', RUN, 10_081, 0, planned, 'duration'],
    ['less than a second', RUN, 0.005, 0, planned, 'duration'],
    ['no distance at all', RUN, 30, Number.NaN, planned, 'distance'],
    ['effort without a rating', RUN, 30, 0, { ...done, loadMethod: 'rpe' as const }, 'rpe'],
  ])('%s', (_, sport, minutes, kilometres, options, error) => {
    expect(manualEntryError(sport, minutes, kilometres, options)).toBe(error);
  });

  test('can’t be done before its day', () => {
    expect(manualEntryError(RUN, 30, 5, done, true)).toBe('future');
    expect(manualEntryError(RUN, 30, 5, planned, true)).toBeUndefined();
  });

  test('writes the fields of its side and clears the others', () => {
    // Drops the cleared fields, so that toEqual proves every field not listed below to be null.
    const set = (fields: object) =>
      Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== null));
    expect(set(manualEntryMetrics(RUN, 30, 5.5, { ...planned, load: '۴۰' }))).toEqual({
      completed: false,
      total_time_planned: 1800,
      distance_planned: 5500,
      tss_planned: 40,
    });
    // Both a load and an effort are given here, and the load must not be written when the effort
    // is what counts.
    const byEffort = { ...done, loadMethod: 'rpe' as const, load: '40', rpe: 6 };
    expect(set(manualEntryMetrics(STRENGTH, 30, 5, byEffort))).toEqual({
      completed: true,
      total_time: 1800,
      rpe: 6,
      training_load_method: 'rpe',
    });
  });
});

describe('what was really done', () => {
  // Starts from an empty entry so that each case names just what it fills in. The spaces around
  // the note must be gone in the draft.
  const draft = (sport: number, entry: Partial<ActualEntry>) =>
    actualEntryDraft(sport, { ...emptyActualEntry(), ...entry }, ' fine ');

  // The last column holds what is sent beyond the common fields. Distances are typed in the
  // sport's own unit: 1500 in the pool are metres, 10.5 on the road are kilometres. With effort
  // chosen the typed 999 isn't sent. For the ride, Persian digits become a plain 250, while the
  // stroke and the blank elevation are left out.
  test.each<[string, number, Partial<ActualEntry>, object]>([
    ['metres in the pool', SWIM, { distance: '1500' }, { distance_meters: 1500 }],
    ['kilometres on the road', RUN, { distance: '10.5' }, { distance_meters: 10_500 }],
    ['a load of 0', RUN, { load: '0' }, { tss_actual: 0 }],
    [
      'effort instead of a load',
      RUN,
      { loadMethod: 'rpe', minutes: '45', rpe: '7', load: '999' },
      { load_method: 'rpe', duration_seconds: 2700, rpe: 7 },
    ],
    [
      'details of the sport alone',
      BIKE,
      { load: '1', details: { averagePower: '۲۵۰٫۰', stroke: 'crawl', elevation: ' ' } },
      { tss_actual: 1, details: { averagePower: '250' } },
    ],
  ])('%s', (_, sport, entry, sent) => {
    expect(draft(sport, entry)).toEqual({
      method: 'manual',
      status: 'completed',
      note: 'fine',
      load_method: 'manual',
      details: {},
      ...sent,
    });
  });

  // Each case throws instead of sending a partial draft. Effort has a message of its own, as it
  // can't be estimated without a time.
  test.each<[string, number, Partial<ActualEntry>, string]>([
    ['nothing', RUN, {}, 'actualEntry.invalid'],
    ['a rest day', DAY_OFF, { load: '10' }, 'actualEntry.invalid'],
    ['less than a metre', SWIM, { distance: '0.4' }, 'actualEntry.invalid'],
    ['beyond 1000 km', RUN, { distance: '1001' }, 'actualEntry.invalid'],
    ['a time that is none', RUN, { load: '5', minutes: 'x' }, 'actualEntry.invalid'],
    [
      'a heart rate of 300',
      BIKE,
      { load: '5', details: { averageHeartRate: '300' } },
      'actualEntry.invalid',
    ],
    ['effort without a time', RUN, { loadMethod: 'rpe', rpe: '7' }, 'actualEntry.invalidRpe'],
  ])('is refused: %s', (_, sport, entry, message) => {
    expect(() => draft(sport, entry)).toThrow(message);
  });

  test('is filled from what the server has, and can be saved unchanged', () => {
    const entry = actualEntryFromWorkout({
      workout_type_id: RUN,
      source: 'manual',
      total_time: 3020,
      distance: '10500',
      tss_actual: '45.00',
      rpe: '7.0',
    });
    expect(entry).toMatchObject({ distance: '10.5', load: '45', rpe: '7', loadMethod: 'manual' });
    // 3020 seconds are 50.333 minutes, shown as 50.33. Read back, that is 3019.8 seconds, which
    // must round to 3020 again so that saving unchanged alters nothing.
    expect(entry.minutes).toBe('50.33');
    expect(actualEntryDraft(RUN, entry, '')).toMatchObject({ duration_seconds: 3020 });
  });

  test('is filled from the athlete’s report, but not from a recording', () => {
    const outcome = {
      method: 'manual',
      status: 'partial',
      rpe: 6,
      details: { stroke: 'b' },
    } as const;
    // The report has an effort and no load, so the form opens with effort as its load method.
    expect(actualEntryFromWorkout({ athlete_outcome: outcome })).toMatchObject({
      rpe: '6',
      loadMethod: 'rpe',
      status: 'partial',
      details: { stroke: 'b' },
    });
    // Measured values of a recording must not appear as if the athlete had typed them, so the form
    // stays empty.
    expect(actualEntryFromWorkout({ source: 'fit', total_time: 100 })).toEqual(emptyActualEntry());
  });

  test('can come from a quick entry, in the sport’s own unit', () => {
    // The quick entry counts kilometres even for a swim, so 1.5 has to arrive as 1500 metres and
    // not as 1.5.
    const sent = creationActualDraft(SWIM, 30, 1.5, { ...done, status: 'partial' }, '');
    expect(sent).toMatchObject({
      status: 'partial',
      duration_seconds: 1800,
      distance_meters: 1500,
    });
  });
});
