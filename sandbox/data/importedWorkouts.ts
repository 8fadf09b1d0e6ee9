/*
 * Holds sample workouts in the looser shape that other programs export, for trying out code that
 * reads structures. Small helpers build the steps and blocks, and the result is passed off as a
 * `Structure` although units and extra fields don't fit that type.
 */
import { type Step, type Structure, TYPE_OF } from './structures.ts';
import type { WorkoutFields } from './workouts.ts';

/** Other programs leave out units, count in minutes and add fields of their own. */
type ForeignStep = Omit<Partial<Step>, 'type' | 'targets'> & {
  targets?: { minValue: number; maxValue: number; unit?: string }[];
  type?: string;
  garminTarget?: object;
};

/**
 * Inherits the fields of a step, so an entry can be a block with steps or a bare step with its own
 * targets.
 */
interface ForeignBlock extends ForeignStep {
  steps?: ForeignStep[];
}

/**
 * The cast goes through `unknown` because the compiler would refuse these shapes. It checks
 * nothing, so readers have to cope with minutes, hours and targets without a unit.
 */
const structure = (primaryIntensityMetric: string, ...blocks: ForeignBlock[]) =>
  ({
    primaryLengthMetric: 'duration',
    primaryIntensityMetric,
    primaryIntensityTargetOrRange: 'range',
    structure: blocks,
  }) as unknown as Structure;

const timed = (name: string, value: number, unit: string, low: number, high: number) => ({
  name,
  length: { value, unit },
  targets: [{ minValue: low, maxValue: high }],
});

/**
 * Wraps one timed step in a block done once; the time stands on the inner step, not on the block.
 */
const step = (...of: Parameters<typeof timed>): ForeignBlock => ({
  type: 'step',
  length: { value: 1, unit: 'repetition' },
  steps: [timed(...of)],
});

export const IMPORTED: Partial<WorkoutFields>[] = [
  {
    title: 'تمپو با ضربان',
    workout_type_id: TYPE_OF.run,
    structure: structure(
      'percentOfLTHR',
      step('گرم‌کردن', 10, 'minute', 120, 135),
      step('تمپو', 30, 'minute', 150, 160),
      // A step that stands alone, without a block around it.
      { type: 'step', ...timed('سردکردن', 10, 'minute', 110, 130) },
    ),
  },
  {
    title: 'پنجاه استارت',
    workout_type_id: TYPE_OF.bike,
    structure: structure('percentOfFtp', step('گرم‌کردن', 600, 'second', 50, 60), {
      type: 'repetition',
      length: { value: 50, unit: 'repetition' },
      steps: [
        {
          ...timed('استارت', 10, 'second', 250, 400),
          garminTarget: { type: 'power.zone', low: 250, high: 400 },
        },
        timed('رکاب آرام', 50, 'second', 45, 55),
      ],
    }),
  },
  {
    title: 'هفت ساعت روی زین',
    workout_type_id: TYPE_OF.bike,
    structure: structure('percentOfFtp', step('یکنواخت', 7, 'hour', 56, 68)),
  },
];
