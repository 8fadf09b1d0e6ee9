import { useMemo, useState } from 'react';
import type { Id, WorkoutRecord } from '#/backend/types';
import { compareRangeForPreset } from '#/charts/dashboard/curve/compareRange';
import { readPeakCurve } from '#/charts/dashboard/curve/peakAnswers';
import { type ComparePreset, PEAK_TYPES, type PeakType } from '#/charts/dashboard/curve/peakTypes';
import type { PeakCurvePoint } from '#/charts/render/curve/peakCurve';
import type { CurveDateRange } from '#/charts/render/kit/pickerDates';
import { compactDayText, phoneDay, serverDay } from '#/locale/serverDay';
import { useAnswer } from '#/shell/requests/useAnswer';
import { isRunningWorkout } from '#/workout-model/running';
import { normalizePeakCurve } from '../ranges/peakCurve';

const USUAL_DAYS = 90;

/** The server counts a runner's strides, of which each is two steps. */
const inSteps = (curve: PeakCurvePoint[]): PeakCurvePoint[] =>
  curve.map((point) => ({ ...point, value: point.value * 2 }));

interface Chosen<Value> {
  /** What it was chosen for. */
  about: string;
  value: Value;
}

/** The peak curve of a workout, or of a stretch of it, beside the athlete's best of other days. */
export function useWorkoutPdcChart({
  workout,
  userId,
}: {
  workout: WorkoutRecord;
  userId: Id | null | undefined;
}) {
  const [chosenType, chooseType] = useState<Chosen<PeakType>>();
  const [chosenDays, chooseDays] = useState<Chosen<CurveDateRange>>();
  const running = isRunningWorkout(workout);
  const workoutId = workout.id;

  const peaks = workout.details?.peaks;
  const curves = useMemo(
    () =>
      new Map(
        PEAK_TYPES.map((type) => [type, normalizePeakCurve(peaks?.[type])] as const).filter(
          ([, curve]) => curve.length > 0,
        ),
      ),
    [peaks],
  );
  const availablePeakTypes = [...curves.keys()];
  const usual: PeakType = running ? 'sd_peak' : 'pw_peak';
  const wanted = chosenType?.about === String(workoutId) ? chosenType.value : usual;
  const pdcPeakType =
    [wanted, usual, availablePeakTypes[0]].find((type) => type && curves.has(type)) ?? usual;

  const rangeEndDate = serverDay(workout.workout_day) || phoneDay();
  const about = `${workoutId} ${rangeEndDate}`;
  const compared =
    chosenDays?.about === about
      ? chosenDays.value
      : compareRangeForPreset(rangeEndDate, USUAL_DAYS);

  // A ride would beat every run.
  const ofSport = pdcPeakType === 'cd_peak' || pdcPeakType === 'sd_peak';
  const sport = ofSport ? workout.workout_type?.id : undefined;
  const { start, end } = compared;
  const asked = userId && availablePeakTypes.length > 0;
  const { data, loading } = useAnswer({
    ask: asked ? [userId, workoutId, start, end, pdcPeakType, sport].join(' ') : undefined,
    read: (signal) =>
      readPeakCurve(userId as Id, compared, pdcPeakType, signal, {
        exclude_workout_id: workoutId,
        workout_type_id: sport,
      }),
  });

  const currentPdcCurve = useMemo(() => {
    const own = curves.get(pdcPeakType) ?? [];
    const curve = own.map((point) => ({ ...point, workoutId }));
    return running && pdcPeakType === 'cd_peak' ? inSteps(curve) : curve;
  }, [curves, pdcPeakType, running, workoutId]);
  const compareCurve = useMemo(() => {
    const curve = (asked && data) || [];
    return running && pdcPeakType === 'cd_peak' ? inSteps(curve) : curve;
  }, [asked, data, pdcPeakType, running]);

  return {
    pdcPeakType,
    availablePeakTypes,
    setPdcPeakType: (value: PeakType) => chooseType({ about: String(workoutId), value }),
    compareStart: start,
    compareEnd: end,
    /** Where the presets of the comparison end. */
    rangeEndDate,
    applyComparePreset: (preset: ComparePreset, range?: CurveDateRange) =>
      chooseDays({
        about,
        value: compareRangeForPreset(rangeEndDate, preset, range?.start, range?.end),
      }),
    compareCurve,
    currentPdcCurve,
    currentPdcLabel: compactDayText(workout.workout_day),
    pdcLoading: loading,
    showPdc: currentPdcCurve.length > 0 || compareCurve.length > 0 || loading,
  };
}
