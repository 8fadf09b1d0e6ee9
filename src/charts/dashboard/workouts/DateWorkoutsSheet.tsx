/*
 * Lists the workouts of one day or of a span of days in a bottom sheet, from which each can be
 * opened. The parent opens it by passing days and closes it by taking them away, while a copy in
 * state feeds the content. Records become rows through workoutFigures and workoutRow. Until the
 * workouts are there the body shows as loading, and an empty list gets a text of its own.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { WorkoutRecord } from '#/backend/types';
import { Copy } from '#/design/feature/Copy';
import { XeltoDayWorkoutListRtl } from '#/design/kit/XeltoDayWorkoutList';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { compactDayText, type ServerDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { isWorkoutDone } from '#/workout-model/days/todayWorkout';
import { useOpenWorkout } from './useOpenWorkout';
import { workoutDay, workoutFigures, workoutRow } from './workoutRow';

/**
 * Undefined workouts mean loading, an empty list means that there are none; the two must not be
 * mixed up.
 */
export interface WorkoutsOfDays {
  start: ServerDay;
  end: ServerDay;
  /** None until the server has answered. */
  workouts?: readonly WorkoutRecord[];
}

interface DateWorkoutsSheetProps {
  /** The sheet is open while there are some. */
  days?: WorkoutsOfDays;
  onClose: () => void;
}

function daysLabel({ start, end }: WorkoutsOfDays): string {
  // A single day is named once; only a longer span gets its end added.
  const last = end === start ? '' : t('native.nd3f4b04f4b0a', { p0: compactDayText(end) });
  return compactDayText(start) + last;
}

/** The workouts of the days that a point of a chart stands for. */
export function DateWorkoutsSheet({ days, onClose }: DateWorkoutsSheetProps) {
  // They stay while the sheet goes.
  const [shown, setShown] = useState(days);
  // A new object, such as the one that brings the answer, replaces the old during the render.
  if (days && days !== shown) setShown(days);
  const open = useOpenWorkout();
  const { workouts = [] } = shown ?? {};
  const rows = workouts.map((workout, at) => {
    const { duration, load, distance } = workoutFigures(workout);
    const row = workoutRow(workout, {
      figures: [duration, load, distance],
      untitled: t('native.n7201bcb575aa', { p0: at + 1 }),
      // The sheet is closed before the workout opens. A workout without a day of its own is opened
      // with the first day of the span.
      onPress() {
        onClose();
        open(workout, workoutDay(workout) ?? shown?.start);
      },
    });
    // Rows need an id, so the position stands in for a missing one: the first becomes
    // date-workout-0.
    return { ...row, id: row.id ?? `date-workout-${at}` };
  });
  // Counts only workouts that are done, though the rows show all of them.
  const count = workouts.filter(isWorkoutDone).length;
  const isDay = shown?.start === shown?.end;
  return (
    <DSBottomSheet
      visible={days !== undefined}
      onClose={onClose}
      title={t(isDay ? 'native.n6a6877df3a9d' : 'charts.periodWorkouts.title')}
      subtitle={shown && daysLabel(shown)}
    >
      <LoadingContent
        loading={shown?.workouts === undefined}
        style={styles.body}
        renderContent={() =>
          rows.length > 0 ? (
            <View style={styles.list}>
              {count > 1 && <Copy muted>{t('charts.periodWorkouts.count', { count })}</Copy>}
              <XeltoDayWorkoutListRtl items={rows} />
            </View>
          ) : (
            <View style={styles.empty}>
              <Copy title>{t('native.n3ae377d9702b')}</Copy>
              <Copy muted>{t('native.n3f380f04c222')}</Copy>
            </View>
          )
        }
      />
    </DSBottomSheet>
  );
}

const styles = StyleSheet.create({
  body: { minHeight: 160, paddingVertical: 8 },
  list: { gap: 8 },
  empty: { gap: 8, paddingVertical: 16 },
});
