/*
 * Checks a comparison session as it is edited through the hook, opened from a prefill, read back
 * from saved data and turned into the body to save. The hook gets no prefill here, so its tests
 * start from the default session. One test also passes the hook's result through readSession and
 * comparedSides, because a session can still change when it is read back.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, it, test } from 'vitest';
import { streamOf } from '#/workout-model/streams/streams.fixture';
import { mapApiComparisonItem, saveBody } from './saved';
import {
  type ComparisonWorkoutSummary,
  defaultSession,
  readSession,
  sessionFromPrefill,
} from './session';
import { comparedSides } from './sides';
import { useComparisonSession } from './useComparisonSession';

const ride = (id: number): ComparisonWorkoutSummary => ({
  id,
  userId: 3,
  title: `ride ${id}`,
  workout_day: '2026-03-01',
  total_time: 3600,
  distance: 30_000,
  tss_actual: 60,
  np: null,
  workout_type: null,
});
const segment = { startSec: 60, endSec: 120 };

it('changes places with all that belongs to a side', () => {
  const { result } = renderHook(() => useComparisonSession(null));
  // All five calls run before the hook renders again, so each must build on the one before and not
  // on the rendered session.
  act(() => {
    result.current.setWorkoutA(ride(1));
    result.current.setWorkoutB(ride(2));
    result.current.setSegmentA(segment);
    result.current.setMetric('speed');
    result.current.swapWorkouts();
  });
  expect(result.current.session).toMatchObject({
    workoutA: ride(2),
    workoutB: ride(1),
    segmentA: null,
    segmentB: segment,
    metric: 'speed',
  });
  act(() => result.current.setMode('one-workout-segments'));
  // In this mode one workout fills both slots, so a new A has to reach B as well.
  act(() => result.current.setWorkoutA(ride(5)));
  expect(result.current.session).toMatchObject({ viewMode: 'segments', workoutB: ride(5) });
});

it('compares another workout as a whole, though segments were compared before', () => {
  const { result } = renderHook(() => useComparisonSession(null));
  const saved = { mode: 'one-workout-segments', viewMode: 'segments' } as const;
  const segments = { segmentA: segment, segmentB: { startSec: 600, endSec: 660 } };
  act(() => {
    result.current.loadSession({ ...defaultSession(), ...saved, ...segments, workoutA: ride(1) });
    result.current.replaceWorkout('B', ride(2));
  });
  // Were the mode still 'one-workout-segments', readSession would copy workout 1 into slot B and b
  // would not be workout 2.
  const { a, b } = comparedSides(readSession(result.current.session), 3);
  expect([a, b]).toMatchObject([
    { id: 1, segment: null },
    { id: 2, segment: null },
  ]);
});

test.each([
  [null, {}],
  [{ segmentB: segment }, { segmentB: segment }],
  [{ segmentA: segment }, { segmentA: segment, viewMode: 'segments' }],
  [
    { mode: 'one-workout-segments' as const },
    { mode: 'one-workout-segments', viewMode: 'segments' },
  ],
])('begins with %o', (prefill, changed) => {
  expect(sessionFromPrefill(prefill)).toEqual({ ...defaultSession(), ...changed });
});

it('draws whatever was saved', () => {
  expect(readSession({})).toEqual(defaultSession());
  // Apart from workout A, whose id '1' becomes the number 1, no value here can be kept. A plain
  // object lookup would find 'constructor', segment A ends before it starts, and segment B has no
  // end.
  const odd = {
    metric: 'constructor',
    alignment: 4,
    mode: null,
    workoutA: { ...ride(1), id: '1' },
    workoutB: 'ride',
    segmentA: { startSec: 9, endSec: 3 },
    segmentB: { startSec: '5' },
  };
  expect(readSession(odd)).toEqual({ ...defaultSession(), workoutA: ride(1) });
});

it.each([7, '7'])('knows which saved one to delete by its id %j', (id) => {
  expect(mapApiComparisonItem({ id })).toMatchObject({ id: '7', apiId: 7 });
});

it('saves what is shown, under a name of its own where the user gives none', () => {
  const session = { ...defaultSession(), workoutA: ride(1), workoutB: ride(2), segmentB: segment };
  const streamA = streamOf(100, (at) => ({ power: at % 4 ? at : null }));
  const body = saveBody({ name: '  ', session, streamA, streamB: [] });
  expect(body).toMatchObject({
    name: expect.stringMatching(/./),
    workout_a_id: 1,
    workout_b_id: 2,
    segment_a: null,
    segment_b: { start_sec: 60, end_sec: 120 },
    sparkline_b: [],
  });
  expect(body?.sparkline_a).toHaveLength(40);
  // 100 points give a step of 2, so indexes 0, 2, 4 and on to 78 are taken; those divisible by 4
  // have no power and count as 0.
  expect(body?.sparkline_a).toEqual(expect.arrayContaining([0, 2, 6, 78]));
});
