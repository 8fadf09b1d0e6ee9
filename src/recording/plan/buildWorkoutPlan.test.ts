/*
 * Feeds small workout records to the plan builder and checks the flat list of steps that comes
 * out: targets worked out from the athlete's thresholds, lengths in seconds or metres, and repeats
 * written out one by one. The later cases check which structures are refused and with what
 * message. The helpers are loosely typed so that a case can hold values the backend types don't
 * allow.
 */
import { expect, it } from 'vitest';
import type { StructureBlock, StructureStep, WorkoutRecord } from '#/backend/types';
import { buildWorkoutPlan } from './buildWorkoutPlan';

/**
 * The expected targets follow from these: 90% of 250 W is 225, and a threshold of 4 m/s is 14.4
 * km/h, of which 90% is 12.96. The maximum heart rate is a string and must still count as a
 * number, with 60% giving 114.
 */
const zones = { ftp: 250, lt_hr: 170, max_hr: '190', speed_zones: { threshold: 4 } };

const step = (value: unknown, unit: string | null, fields: Partial<StructureStep> = {}) =>
  ({ type: 'step', length: { value, unit }, ...fields }) as StructureBlock;
const target = (minValue: number, maxValue: number, type?: string) => [
  { minValue, maxValue, unit: 'percent', type },
];

function plan(
  sport: string,
  metric: string | undefined,
  blocks: unknown,
  thresholds: object = zones,
) {
  const structure = { primaryIntensityMetric: metric, structure: blocks };
  const record = { id: 7, title: 'Tempo', workout_type: { id: 3, english_name: sport }, structure };
  return buildWorkoutPlan(record as Partial<WorkoutRecord>, 12, thresholds);
}

it.each([
  ['cycling', 'percentOfFtp', target(90, 100), { metric: 'power', low: 225, high: 250, unit: 'W' }],
  [
    'running',
    'percentOfThresholdSpeed',
    target(90, 100),
    { metric: 'speed', low: 12.96, high: 14.4, unit: 'km/h' },
  ],
  // A power target can't be served by heart rate alone.
  ['swim', 'percentOfFtp', target(90, 100), { metric: null, low: null, high: null, unit: 'bpm' }],
  ['swim', undefined, target(60, 70, 'percentOfMaxHr'), { metric: 'hr', low: 114, high: 133 }],
  ['cycling', 'percentOfFtp', undefined, { metric: null, unit: 'W' }],
  ['cycling', 'percentOfFtp', [{ type: 'open' }], { metric: null, unit: 'W' }],
])('gives a %s workout in %s its targets', (sport, metric, targets, expected) => {
  const { steps } = plan(sport, metric, [step(5, 'minute', { targets })]);
  const [only] = steps;
  // Only the listed fields are compared, and numbers with a tolerance, since percentages and the
  // change to km/h leave rounding errors.
  expect(only).toMatchObject(
    Object.fromEntries(
      Object.entries(expected).map(([key, value]) => [
        key,
        typeof value === 'number' ? expect.closeTo(value) : value,
      ]),
    ),
  );
});

it('drops a heart-rate target whose threshold is unknown, and refuses any other', () => {
  const ofHeart = [step(5, 'minute', { targets: target(60, 70, 'percentOfMaxHr') })];
  expect(plan('swim', undefined, ofHeart, {}).steps[0]?.metric).toBeNull();
  // Neither the target nor the structure names a metric here, yet a cycling target in percent
  // still needs a threshold and must not vanish silently.
  const ofPower = [step(5, 'minute', { targets: target(90, 100) })];
  expect(() => plan('cycling', undefined, ofPower, {})).toThrow('Set the athlete threshold');
});

it.each([
  ['cycling', 10, 'minute', { duration: 600, distance: null }],
  ['cycling', 1, 'h', { duration: 3600, distance: null }],
  ['cycling', 1.5, 'km', { duration: null, distance: 1500 }],
  ['cycling', 400, 'm', { duration: null, distance: 400 }],
  ['swim', 5, 'Repetition', { duration: null, distance: null, name: 'Step 2 · 5 repetition' }],
])('reads the length of a %s step: %s %s', (sport, value, unit, expected) => {
  // The step under test stands second, so its made-up name shows that steps are counted from 1. A
  // length in repetitions is neither time nor distance: both stay null and the count goes into the
  // name.
  const blocks = [step(1, 'minute'), step(value, unit)];
  expect(plan(sport, 'percentOfFtp', blocks).steps[1]).toMatchObject(expected);
});

it('writes repetitions and groups out', () => {
  const set = [step(1, 'minute', { name: 'On' }), step(2, 'minute', { name: 'Off' })];
  // Three rounds of two steps make six. The second block is called a step but holds steps of its
  // own, so it counts as a group, and its nameless child takes its intensity class as its name.
  const blocks = [
    { type: 'Repetition', length: { value: 3 }, steps: set },
    { type: 'step', steps: [step(9, 'minute', { intensityClass: 'coolDown' })] },
  ];
  const built = plan('cycling', undefined, blocks);
  expect(built.steps.map(({ name }) => name)).toEqual([
    'On',
    'Off',
    'On',
    'Off',
    'On',
    'Off',
    'coolDown',
  ]);
  expect(built).toMatchObject({
    id: 7,
    userId: 12,
    title: 'Tempo',
    sport: 'cycling',
    workoutTypeId: 3,
  });
});

const repeat = (value: unknown, steps: unknown) => [{ type: 'repeat', length: { value }, steps }];
/**
 * Wraps one step in as many single repeats as asked. Nine levels still make only one step, so the
 * depth alone gets the plan refused.
 */
const nested = (depth: number): unknown[] =>
  depth === 0 ? [step(1, 'minute')] : repeat(1, nested(depth - 1));

it.each([
  ['no structure', [], 'Workout has no structure'],
  ['no steps', repeat(2, undefined), 'Workout has no executable steps'],
  ['no repetitions', repeat(0, [step(1, 'minute')]), 'Invalid repeat count'],
  ['too many repetitions', repeat(101, [step(1, 'minute')]), 'Invalid repeat count'],
  ['half a repetition', repeat(2.5, [step(1, 'minute')]), 'Invalid repeat count'],
  ['a step without a length', [step(0, 'minute')], 'Invalid step duration'],
  ['nine levels', nested(9), 'Workout structure is too complex'],
  ['1,100 steps', repeat(100, Array(11).fill(step(1, 'minute'))), 'Workout has too many steps'],
  // Blocks without steps in them cost time, too.
  ['endless nothing', repeat(100, repeat(100, [])), 'too complex'],
])('refuses %s', (_, blocks, message) => {
  // A string given to toThrow need only be part of the message. The 1,100 steps come from a repeat
  // count of 100, which passes where 101 fails, so it is the total that is refused. The nested
  // empty repeats would make 10,000 rounds without a single step.
  expect(() => plan('cycling', undefined, blocks)).toThrow(message);
});

it('refuses a metric that it does not know', () => {
  // The step has no target, so it is the structure's metric itself that is refused.
  expect(() => plan('cycling', 'rpe', [step(1, 'minute')])).toThrow('Unsupported');
});
