import { type ManualEntryOptions, manualEntryMetrics } from '../entry/manualEntry';

type EntryFields = ReturnType<typeof manualEntryMetrics>;
type PlannedFields = Pick<
  EntryFields,
  'total_time_planned' | 'distance_planned' | 'tss_planned' | 'if_planned' | 'calories_planned'
>;

const PLAN: ManualEntryOptions = { mode: 'planned', loadMethod: 'manual', load: '', rpe: null };

type Measures = [typeId: unknown, minutes: number, kilometres: number];

/** The workout fields of a quick entry; without options the planned ones alone. */
export function simpleWorkoutMetrics(...of: [...Measures, ManualEntryOptions]): EntryFields;
export function simpleWorkoutMetrics(...of: Measures): PlannedFields;
export function simpleWorkoutMetrics(
  typeId: unknown,
  minutes: number,
  kilometres: number,
  options?: ManualEntryOptions,
): EntryFields | PlannedFields {
  const fields = manualEntryMetrics(typeId, minutes, kilometres, options ?? PLAN);
  if (options) return fields;
  const { total_time_planned, distance_planned, tss_planned, if_planned, calories_planned } =
    fields;
  return { total_time_planned, distance_planned, tss_planned, if_planned, calories_planned };
}
