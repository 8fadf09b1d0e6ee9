/*
 * Flattens a planned workout's nested blocks into one list of steps in the order they are done,
 * with repeats written out pass by pass. The tree is walked recursively; a block without children
 * becomes one step, whose length is turned into seconds or metres and whose percentage target is
 * turned into absolute values through the athlete's thresholds. The finished list goes through the
 * same check that guards every plan, and whatever can't be carried out ends in a thrown error
 * instead of a partial plan.
 */
import type { AthleteZones, StructureBlock, StructureStep, WorkoutRecord } from '#/backend/types';
import { calendarRecorderSport } from '#/calendar/days/workouts';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import {
  isOpenDurationStep,
  isRepetition,
  SECONDS_PER_UNIT,
  stepLengthSecs,
  stepTargetRange,
} from '#/workout-model/structure/steps';
import {
  DEFAULT_METRIC,
  fromPercent,
  getCategoryFromPrimaryMetric,
  type IntensityCategory,
  type IntensityThresholds,
} from '#/workout-model/targets/metrics';
import type { WorkoutPlan, WorkoutPlanStep } from '../types';
import { MOST_STEPS, validateWorkoutPlan } from './validateWorkoutPlan';

/**
 * These bound the walk itself, since the limit on steps stops only blocks that yield steps: three
 * nested repeats of 100 around an empty list would add no step and still take a million passes.
 */
const DEEPEST = 8;
const MOST_VISITS = 10_000;
const MOST_REPEATS = 100;

const METRES_PER_UNIT: ReadonlyMap<string, number> = new Map([
  ...['meter', 'meters', 'metre', 'metres', 'm'].map((unit) => [unit, 1] as const),
  ...['km', 'kilometer', 'kilometers'].map((unit) => [unit, 1000] as const),
]);

const UNITS: Record<IntensityCategory, string> = { power: 'W', hr: 'bpm', speed: 'km/h' };

const HEART_METRICS: readonly (string | null | undefined)[] = ['percentOfLTHR', 'percentOfMaxHr'];

interface Context {
  thresholds: IntensityThresholds;
  /** Recorded by heart rate alone: other targets can't be served and are left out. */
  heartOnly: boolean;
  /** The structure's own metric, and the one that steps without their own are read in. */
  primary: string | null | undefined;
  base: string;
}

/** Turns a planned workout into steps with targets in watts, beats per minute or km/h. */
export function buildWorkoutPlan(
  workout: Partial<WorkoutRecord>,
  userId: number,
  zones: AthleteZones['zones'],
): WorkoutPlan {
  const sport = calendarRecorderSport(workout) ?? 'heartRate';
  const heartOnly = sport === 'heartRate';
  const { structure } = workout;
  if (!structure?.structure.length) throw new Error('Workout has no structure');
  const primary = structure.primaryIntensityMetric;
  // Without the athlete's heart rate metric in the structure, a recording by heart rate reads it
  // as a percentage of threshold heart rate; the unchanged metric still goes along as `primary`,
  // so that planTarget can tell that such targets don't apply.
  const fitsHeart = HEART_METRICS.includes(primary);
  const steps = planSteps(structure.structure, {
    heartOnly,
    primary,
    base: heartOnly && !fitsHeart ? 'percentOfLTHR' : (primary ?? DEFAULT_METRIC),
    thresholds: {
      ftp: zones?.ftp,
      ltHr: zones?.lt_hr,
      maxHr: zones?.max_hr,
      thresholdSpeedMps: zones?.speed_zones?.threshold,
    },
  });
  if (steps.length === 0) throw new Error('Workout has no executable steps');
  const type = positiveNumber(workout.workout_type?.id ?? workout.workout_type_id);
  return validateWorkoutPlan({
    id: Number(workout.id),
    userId,
    title: workout.title || 'Workout',
    sport,
    ...(type !== null && { workoutTypeId: type }),
    steps,
  });
}

function planSteps(blocks: StructureBlock[], context: Context): WorkoutPlanStep[] {
  const steps: WorkoutPlanStep[] = [];
  let visits = 0;

  function walk(list: readonly (StructureBlock & { count?: unknown })[], depth: number): void {
    // Both lists and blocks count. A repeat of 3 around two plain steps takes 1 + 1 + 3 × (1 + 2)
    // = 11 visits and gives 6 steps.
    visits += 1;
    if (depth > DEEPEST || visits > MOST_VISITS)
      throw new Error('Workout structure is too complex');
    for (const block of list) {
      visits += 1;
      if (visits > MOST_VISITS) throw new Error('Invalid workout blocks');
      if (isRepetition(block)) {
        // A count that is missing or can't be read becomes 0 and is refused below, so a damaged
        // repeat never vanishes silently.
        const count = serverNumber(block.length?.value ?? block.count) ?? 0;
        if (!Number.isInteger(count) || count < 1 || count > MOST_REPEATS) {
          throw new Error('Invalid repeat count');
        }
        for (let pass = 0; pass < count; pass += 1) walk(block.steps ?? [], depth + 1);
      } else if (block.steps?.length) {
        // A plain group is dissolved into its children; its own length and targets are not used.
        walk(block.steps, depth + 1);
      } else {
        // Checked before adding, so the list never exceeds the limit. The position starts at 1 and
        // runs on across repeats, which gives unnamed steps distinct numbers.
        if (steps.length >= MOST_STEPS) throw new Error('Workout has too many steps');
        steps.push(planStep(block, steps.length + 1, context));
      }
    }
  }

  walk(blocks, 0);
  return steps;
}

function planStep(step: StructureStep, position: number, context: Context): WorkoutPlanStep {
  const { length } = step;
  const unit = length?.unit?.toLowerCase() ?? '';
  const metres = METRES_PER_UNIT.get(unit);
  const timed = SECONDS_PER_UNIT.has(unit) || unit === 'h';
  // Recording by heart rate alone offers no other measure, so a length that is neither time nor
  // distance leaves the step open instead of failing.
  const open =
    isOpenDurationStep(step.openDuration) || (context.heartOnly && !timed && metres === undefined);
  // Hours are also written "h", which lengths elsewhere take for seconds.
  const seconds = stepLengthSecs(unit === 'h' ? { ...length, unit: 'hour' } : length);
  // A distance of 1.5 km becomes 1500 here. A missing distance counts as 0, which the next check
  // refuses unless the step is open.
  const amount = metres === undefined ? seconds : (serverNumber(length?.value) ?? 0) * metres;
  if (!open && !(Number.isFinite(amount) && amount > 0)) throw new Error('Invalid step duration');

  const { target, unit: targetUnit } = planTarget(step, context);
  const name = step.name || step.intensityClass || `Step ${position}`;
  // An open step has neither duration nor distance, so its planned length would be lost; it is put
  // into the name, as in "Name · 12 unit".
  const told = context.heartOnly && open && length?.value != null;
  return {
    name: told ? `${name} · ${length.value} ${unit}`.trimEnd() : name,
    duration: open || metres !== undefined ? null : amount,
    distance: open || metres === undefined ? null : amount,
    ...(target ?? { metric: null, low: null, high: null }),
    unit: targetUnit,
  };
}

function planTarget(step: StructureStep, { thresholds, heartOnly, primary, base }: Context) {
  if (!getCategoryFromPrimaryMetric(base)) throw new Error('Unsupported workout intensity metric');
  const target = step.targets?.[0];
  const ofHeart = HEART_METRICS.includes(target?.type || primary);
  // A step's own metric counts only if it can be used here: a heart metric when recording by heart
  // rate, otherwise any percentage. Everything else is read in the base metric.
  const own = heartOnly ? ofHeart : target?.type?.startsWith('percentOf');
  const stepMetric = (own && target?.type) || base;
  const known = getCategoryFromPrimaryMetric(stepMetric);
  const metric = known ?? 'hr';
  const unit = UNITS[metric];
  const inUnit = (percent: number): number | null => {
    // A percentage of anything else is taken for one of the threshold heart rate.
    const value = fromPercent(percent, known ? stepMetric : 'percentOfLTHR', thresholds);
    // Speeds are worked out in metres per second but shown in km/h: 4 m/s becomes 14.4.
    return value !== null && metric === 'speed' ? value * 3.6 : value;
  };
  const range = stepTargetRange(step, { ...thresholds, primaryIntensityMetric: stepMetric });
  const [low, high] = [inUnit(range.min), inUnit(range.max)];
  // With heart rate alone, a missing threshold just drops the target. Other sports reach the error
  // below, but only after steps without a target or with an open one have returned, since those
  // need no threshold.
  const served = !heartOnly || (ofHeart && metric === 'hr' && low !== null);
  if (!target || target.type === 'open' || !served) return { unit };
  if (low === null || high === null) {
    throw new Error('Set the athlete threshold before starting this workout');
  }
  return { unit, target: { metric, low, high } };
}
