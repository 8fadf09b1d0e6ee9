import { textOf } from '#/backend/api/readers';
import type { WorkoutRecord } from '#/backend/types';
import { t } from '#/locale/translate';
import { SecToHMS } from '#/workout-model/clock';
import { sportEntryProfile } from '#/workout-model/entries/sportProfile';
import { positiveNumber, roundTo, serverNumber } from '#/workout-model/numbers';
import { trainingLoadLabel } from './trainingLoadLabel';

interface ReportedFigure {
  label: string;
  value: string;
}

/** What the athlete has entered by hand of a result, in the order of its form. */
export function reportedFigures(workout: Partial<WorkoutRecord>): ReportedFigure[] {
  const report = workout.athlete_outcome;
  if (report?.method !== 'manual') return [];
  const sport = sportEntryProfile(workout.workout_type_id ?? workout.workout_type?.id);
  const seconds = positiveNumber(report.duration_seconds);
  const metres = positiveNumber(report.distance_meters);
  const distance = metres && roundTo(metres / sport.distanceScale, 3);
  const figures = [
    { label: t('native.n9699c34220a4'), value: seconds && SecToHMS(seconds) },
    {
      label: t('native.n53e4b74e582d'),
      value: distance && `${distance} ${t(`actualEntry.${sport.distanceUnit}`)}`,
    },
    { label: trainingLoadLabel(workout), value: serverNumber(report.tss_actual) },
    { label: t('workoutDetail.summary.heroRpe'), value: serverNumber(report.rpe) },
    ...sport.details.map((name) => ({
      label: t(`actualEntry.${name}`),
      value: textOf(report.details?.[name]),
    })),
  ];
  return figures.flatMap(({ label, value }) =>
    value == null || value === '' ? [] : { label, value: String(value) },
  );
}
