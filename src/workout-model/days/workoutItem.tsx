import type { ReactNode } from 'react';
import { WORKOUT_TYPES } from '#/backend/catalogues/workoutTypes';
import type { Numeric, WorkoutRecord } from '#/backend/types';
import { workoutMetricLabel } from '#/design/text/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import { getLocale, t } from '#/locale/translate';
import { hourClock } from '../clock';
import { isMarked, serverNumber } from '../numbers';
import { workoutOutcomeState } from '../outcomes/outcome';
import { IconComp } from '../sports/IconComp';
import { WorkoutStructureBar } from '../structure/WorkoutStructureBar';
import { workoutComplianceColor } from './compliance';

/** One row of a day's list of workouts. */
export interface DayWorkoutItem {
  id: string;
  sport: string;
  workoutType: string;
  title: string;
  /** Duration, load and distance, as far as they are known. */
  metrics: string[];
  done: boolean;
  icon: ReactNode;
  annualRecordsCount?: Numeric | null;
  structurePreview: ReactNode;
  onPress?: () => void;
  shareAction?: ReactNode;
}

/** The short names of common sports; all others are called as their workout types. */
const localSports = [
  { names: ['run', 'running'], fa: 'دویدن', ar: 'الجري' },
  { names: ['bike', 'cycling', 'ride'], fa: 'دوچرخه‌سواری', ar: 'ركوب الدراجات' },
  { names: ['swim', 'swimming'], fa: 'شنا', ar: 'السباحة' },
  { names: ['walk', 'walking'], fa: 'پیاده‌روی', ar: 'المشي' },
  { names: ['strength'], fa: 'قدرتی', ar: 'تمارين القوة' },
  { names: ['rowing'], fa: 'قایقرانی', ar: 'التجديف' },
  { names: ['day off'], fa: 'روز استراحت', ar: 'يوم راحة' },
];

/** Sports have English names on the server; so have workouts titled after them. */
export function localSportName<Name extends string | null | undefined>(name: Name): Name | string {
  const locale = getLocale();
  if (!name || locale === 'en') return name;
  const plain = name.trim().toLowerCase();
  const known =
    localSports.find(({ names }) => names.includes(plain)) ??
    WORKOUT_TYPES.find(({ english_name }) => english_name.toLowerCase() === plain);
  return known?.[locale] ?? name;
}

/** What was measured, else what the athlete reported, else the plan. */
function metricTexts(workout: Partial<WorkoutRecord>): string[] {
  const { athlete_outcome: reported } = workout;
  const duration =
    serverNumber(workout.total_time) ??
    serverNumber(reported?.duration_seconds) ??
    serverNumber(workout.total_time_planned);
  const load =
    serverNumber(workout.tss_actual) ??
    serverNumber(reported?.tss_actual) ??
    serverNumber(workout.tss_planned);
  const distance = serverNumber(workout.distance) ?? serverNumber(reported?.distance_meters);
  return [
    duration !== null && hourClock(Math.max(0, duration)),
    load !== null && `${Math.round(load)} ${workoutMetricLabel('TSS')}`,
    distance !== null &&
      t('workoutItem.distance', { distance: formatMeasure(distance / 1000, 2, 2) }),
  ].filter((text) => text !== false);
}

export function toXeltoWorkoutItem(workout: WorkoutRecord, onPress?: () => void): DayWorkoutItem {
  const { workout_type: type, workout_subtype: subtype } = workout;
  const blocks = workout.structure?.structure;
  const actual = [workout.total_time, workout.tss_actual, workout.distance];
  return {
    id: String(workout.id),
    sport: localSportName(type?.name || type?.english_name) || 'Workout',
    workoutType: subtype?.name || type?.name || '',
    title: localSportName(workout.title) ?? type?.name ?? 'Workout',
    metrics: metricTexts(workout),
    done:
      isMarked(workout.is_completed) ||
      workoutOutcomeState(workout).reportedDone ||
      actual.some((value) => !!serverNumber(value)),
    icon: (
      <IconComp
        name={type?.english_name || type?.name}
        color={workoutComplianceColor(workout)}
        size={20}
      />
    ),
    annualRecordsCount: workout.annual_records_count,
    structurePreview: blocks?.length ? (
      <WorkoutStructureBar structure={blocks} maxHeightPercent={4} barHeightPercent={3.5} />
    ) : null,
    onPress,
  };
}
