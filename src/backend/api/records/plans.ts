import type { DayText, Id, Numeric } from './answer';
import type { AthleteSetting } from './people';
import type { WorkoutStructure } from './structure';
import type { WorkoutTypeRef } from './workouts';

export type AtpPhaseKey = 'base' | 'b1' | 'b2' | 'peak' | 'taper';

export interface AtpObjective {
  id: string;
  scope: 'week' | 'phase';
  week_start?: DayText | null;
  phase_key?: AtpPhaseKey | null;
  title: string;
  criterion: string;
  result?: string | null;
  status?: 'pending' | 'achieved' | 'not_achieved' | 'insufficient_data' | null;
  due_date?: DayText | null;
}

export interface AtpMonitoring {
  /** Rises with each change; the server refuses a change made on an older one. */
  revision?: number | null;
  objectives?: AtpObjective[] | null;
  target_event_id?: number | null;
}

export interface AtpPlan {
  id: number;
  user_id?: Id | null;
  name?: string | null;
  /** Unix seconds, as is `end_week`. */
  start_week?: Numeric | null;
  end_week?: Numeric | null;
  ctl_start?: Numeric | null;
  /** The fitness the plan builds towards. */
  ctl_constant?: Numeric | null;
  training_methodology?: string | null;
  recovery_cycle?: Numeric | null;
  weekly_avg_tss?: Numeric | null;
  monitoring?: AtpMonitoring | null;
}

/** A phase of a plan as it is built, with the load of each of its weeks. */
export interface AtpPhase {
  key: AtpPhaseKey;
  label: string;
  color: string;
  weeks: number[];
}

export interface AtpBuildPayload {
  user_id: Id;
  name: string;
  start_date: DayText;
  end_date: DayText;
  ctl_start: number;
  ctl_target: number;
  training_methodology: string;
  weekly_avg_tss: number;
  phases: AtpPhase[];
  recovery_cycle: number;
  /** Left out, it stays as the server has it. */
  target_event_id?: number | null;
}

export interface AtpWeek {
  id: number;
  start_day?: DayText | null;
  /** The week's planned load. */
  volume?: Numeric | null;
  /** A record, or its JSON text. */
  details?: { phase_key?: AtpPhaseKey | null; tss?: Numeric | null } | string | null;
  period?: string | null;
  ctl?: Numeric | null;
}

/** Without `atp` the athlete has no plan. */
export interface AnnualPlan {
  atp?: AtpPlan | null;
  weeks?: AtpWeek[] | null;
}

export interface LibraryExercise {
  id: number;
  title?: string | null;
  description?: string | null;
  workout_type?: WorkoutTypeRef | null;
  workout_type_id?: Id | null;
  total_time_planned?: Numeric | null;
  distance_planned?: Numeric | null;
  tss_planned?: Numeric | null;
  if_planned?: Numeric | null;
  calories_planned?: Numeric | null;
  start_time_planned?: string | null;
  structure?: WorkoutStructure | null;
  setting?: AthleteSetting | null;
}

export interface LibraryFolder {
  id: number;
  lib_name?: string | null;
  exercises?: LibraryExercise[] | null;
}
