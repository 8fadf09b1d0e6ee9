/*
 * Sample structures for the builder, put together from a few small helpers. A step is made with
 * seconds and one percent range, then wrapped either alone or in a repetition, so every block has
 * the same two levels. The samples cover ramps, an open step, distances and a list of any length.
 */
import type { StructureBlock, StructureStep } from '#/backend/types';

/**
 * The extra fields are spread last, so they can replace what stands above them, such as the length
 * or openDuration.
 */
const step = (
  name: string,
  intensityClass: string,
  value: number,
  minValue: number,
  maxValue: number,
  more?: StructureStep,
): StructureStep => ({
  name,
  intensityClass,
  length: { value, unit: 'second' },
  targets: [{ minValue, maxValue, unit: 'percent' }],
  openDuration: false,
  ...more,
});

/**
 * Given as the extra fields of a step, this replaces its length in seconds, which is why those
 * steps pass 0.
 */
const metres = (value: number): StructureStep => ({ length: { value, unit: 'meter' } });

/**
 * One repetition around one step, the shape that openBlock also gives to a step without inner
 * steps.
 */
const single = (one: StructureStep): StructureBlock => ({
  type: 'step',
  length: { value: 1, unit: 'repetition' },
  steps: [one],
});

const repeat = (value: number, ...steps: StructureStep[]): StructureBlock => ({
  type: 'repetition',
  length: { value, unit: 'repetition' },
  steps,
});

/** Ramps, repetitions and an open step. */
export const ride: StructureBlock[] = [
  repeat(
    1,
    step('Ramp Up 1', 'warmup', 300, 45, 55, { isRamp: true }),
    step('Ramp Up 2', 'warmup', 300, 55, 70, { isRamp: true }),
  ),
  repeat(5, step('Hard', 'interval', 180, 105, 115), step('Rest', 'rest', 90, 40, 55)),
  single(step('Sprint until you are empty', 'active', 0, 150, 200, { openDuration: 'true' })),
  single(step('Cool Down', 'cooldown', 630, 40, 50, { garminDuration: 1 })),
];

/** By distance and pace. */
export const run: StructureBlock[] = [
  single(step('Warm Up', 'warmup', 600, 60, 70)),
  repeat(
    8,
    step('400 m', 'interval', 0, 95, 100, metres(400)),
    step('Jog', 'recovery', 0, 60, 65, metres(200)),
  ),
  single(step('Easy', 'cooldown', 0, 60, 70, metres(1500))),
];

/**
 * Names and durations differ from step to step, which tells them apart. The lower bound runs from
 * 50 to 99 and starts again at the 51st step, so it stays below the upper bound of 100.
 */
export const longRide = (count: number): StructureBlock[] =>
  Array.from({ length: count }, (_, at) =>
    single(step(`Step ${at + 1}`, at % 2 ? 'rest' : 'active', 60 + at, 50 + (at % 50), 100)),
  );
