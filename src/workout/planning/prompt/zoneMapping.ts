import type {
  StructureBlock,
  StructureStep,
  WorkoutStructure,
  ZoneSettings,
} from '#/backend/types';
import { foldDigits } from '#/locale/digits';
import { serverNumber } from '#/workout-model/numbers';
import { buildIntensityThresholds } from '#/workout-model/targets/intensityThresholds';
import { getCategoryFromPrimaryMetric } from '#/workout-model/targets/metrics';
import { storedTargetsLookLikeAbsolute } from '#/workout-model/targets/storedTargets';
import { getBuilderZoneRanges, ZONE_SETS } from '../builder/builderZones';
import { applyStepZone } from '../builder/stepEdits';

/** A step names a zone that says nothing about this athlete. */
export class WorkoutZoneUnavailableError extends Error {
  constructor(readonly zone: string) {
    super(`Zone ${zone} has no usable range for this athlete.`);
  }
}

const normalizedLabel = (label: string | null | undefined): string =>
  foldDigits((label ?? '').trim().toLowerCase());

const zoneNumber = /^(?:z|zone|ناحیه|زون)\s*([1-9]\d*)$/;

/**
 * A generated structure with the athlete's own ranges in the steps that are called by a zone; the
 * same object where that changes nothing.
 */
export function applyAthleteWorkoutZones(
  structure: WorkoutStructure,
  zones: ZoneSettings,
): WorkoutStructure {
  const metric = structure.primaryIntensityMetric;
  const category = metric && getCategoryFromPrimaryMetric(metric);
  if (!category) return structure;

  const setName = ZONE_SETS[category];
  const set = zones[setName];
  const rows = set?.zones ?? [];
  const thresholds = buildIntensityThresholds(null, zones);

  const mapStep = (step: StructureStep): StructureStep => {
    const name = normalizedLabel(step.name);
    const number = zoneNumber.exec(name)?.[1];
    const row = number
      ? rows[Number(number) - 1]
      : name && rows.find((each) => normalizedLabel(each.label) === name);
    if (!row && !number) return step;
    const ownSettings = { [setName]: { ...set, zones: row ? [row] : [] } };
    const [range] = getBuilderZoneRanges(ownSettings, metric, thresholds);
    if (!range) throw new WorkoutZoneUnavailableError(step.name ?? '');

    const { minValue, maxValue, unit } = step.targets?.[0] ?? {};
    const { minimum, maximum } = range;
    const isThere = serverNumber(minValue) === minimum && serverNumber(maxValue) === maximum;
    // Without a unit a pair this high would count as watts.
    const saysPercent = unit || !storedTargetsLookLikeAbsolute(minimum, maximum, metric);
    return isThere && saysPercent ? step : applyStepZone(step, range);
  };

  const mapBlock = (block: StructureBlock): StructureBlock => {
    if (!block.steps) return block;
    const steps = block.steps.map(mapStep);
    return steps.every((step, at) => step === block.steps?.[at]) ? block : { ...block, steps };
  };

  const blocks = structure.structure.map(mapBlock);
  const isSame = blocks.every((block, at) => block === structure.structure[at]);
  return isSame ? structure : { ...structure, structure: blocks };
}
