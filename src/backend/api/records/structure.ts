import type { Numeric } from './answer';

export interface StepTarget {
  minValue?: Numeric | null;
  maxValue?: Numeric | null;
  unit?: string | null;
  type?: string | null;
}

export interface StepLength {
  value?: Numeric | null;
  unit?: string | null;
}

export interface StructureStep {
  type?: string | null;
  name?: string | null;
  description?: string | null;
  intensityClass?: string | null;
  intensity?: string | null;
  isRamp?: boolean | null;
  length?: StepLength | null;
  targets?: StepTarget[] | null;
  /** Written as "true" or "false". */
  openDuration?: boolean | Numeric | null;
  /** The length and the first target as a watch knows them. */
  garminDuration?: unknown;
  garminTarget?: unknown;
  steps?: StructureStep[] | null;
}

/** A step or a repetition; a block without steps is a step itself. */
export interface StructureBlock extends StructureStep {
  begin?: number | null;
  end?: number | null;
}

export interface WorkoutStructure {
  primaryLengthMetric?: string | null;
  primaryIntensityMetric?: string | null;
  primaryIntensityTargetOrRange?: string | null;
  structure: StructureBlock[];
}
