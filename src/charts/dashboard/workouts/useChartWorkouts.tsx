/*
 * Keeps what an athlete's charts have opened, a day or period and a power peak, and draws the two
 * sheets that show them. A pressed date opens its sheet at once and fills it when the server
 * answers; a peak needs no request. Both states carry the athlete's id, so a sheet opened for one
 * athlete isn't shown for another.
 */
import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerList } from '#/backend/api/readers';
import type { Id, WorkoutRecord } from '#/backend/types';
import type { PowerProfileBarPress } from '#/charts/render/power/ChartPowerProfileBars';
import { intervalLabel } from '#/charts/render/power/classes';
import { formatMeasure } from '#/locale/formatMeasure';
import type { ServerDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { DateWorkoutsSheet, type WorkoutsOfDays } from './DateWorkoutsSheet';
import { type ChosenPeak, PeakWorkoutSheet, type PowerPreview } from './PeakWorkoutSheet';

function peakOf(press: PowerProfileBarPress): ChosenPeak {
  const { title, workout_id, power, watts_per_kg } = press;
  return {
    workoutId: workout_id,
    label: intervalLabel(title),
    missing: t('native.nc78f2fbe7471'),
    figures: ({ date, duration, load }) => [
      ...[date, duration, load],
      power === undefined ? undefined : `${Math.round(power)} W`,
      `${formatMeasure(watts_per_kg, 1)} W/kg`,
    ],
  };
}

/** The ways from an athlete's charts to workouts; the screen draws the `sheets` once. */
export function useChartWorkouts(athleteId: Id | null | undefined, Preview: PowerPreview) {
  const { startRead } = useRequestGuard(athleteId);
  const [opened, setOpened] = useState<{ athleteId: Id; days: WorkoutsOfDays }>();
  const [peak, setPeak] = useState<{ athleteId: Id; peak: ChosenPeak }>();

  /** Of a day, or of all days of a period. */
  const openDate = async (start: ServerDay, end: ServerDay = start): Promise<void> => {
    if (!athleteId || !start) return;
    // Taken before the request, so that its answer can be told from a later one: another press
    // makes this read outdated.
    const answer = startRead();
    const show = (workouts?: WorkoutRecord[]) =>
      setOpened({ athleteId, days: { start, end, workouts } });
    // Opens the sheet while `workouts` is still undefined, before there is an answer.
    show();
    try {
      const found = await ApiService.getChartsSelectedDateEvents(athleteId, start, end);
      // The list may stand under either name, so both are read and joined.
      const workouts = [...answerList(found, 'workouts'), ...answerList(found, 'workout')];
      if (answer.isCurrent()) show(workouts as WorkoutRecord[]);
    } catch (failure) {
      // The failure of an outdated read must not close the sheet that a later press has opened.
      if (!answer.isCurrent()) return;
      setOpened(undefined);
      await reportFailure(failure, answer, { title: 'native.n28954419dfe6' });
    }
  };
  return {
    openDate,
    openPeak(press: PowerProfileBarPress): void {
      if (athleteId) setPeak({ athleteId, peak: peakOf(press) });
    },
    sheets: (
      <>
        <DateWorkoutsSheet
          days={opened?.athleteId === athleteId ? opened?.days : undefined}
          onClose={() => {
            // This read asks for nothing. It makes a pending one outdated, whose late answer would
            // otherwise open the sheet again.
            startRead();
            setOpened(undefined);
          }}
        />
        <PeakWorkoutSheet
          peak={peak?.athleteId === athleteId ? peak?.peak : undefined}
          onClose={() => setPeak(undefined)}
          Preview={Preview}
        />
      </>
    ),
  };
}
