/*
 * Shows today's workouts on the home and holds back a press on start until their records have been
 * read. The list goes through `useWorkoutRecords`, which returns the records to show and tells
 * whether they are still loading or partial. A press stores just an id in `useStart`; once loading
 * ends, that id is looked up in the list then shown and the record goes to `onStart`. Leaving the
 * screen in the meantime drops the press.
 */
import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Id, WorkoutRecord } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { DSIconButton } from '#/design/controls/DSIconButton';
import { Row } from '#/design/Row';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { HomeOverviewSurface } from '../HomeOverviewSurface';
import { TodayWorkout } from './TodayWorkout';
import { useWorkoutRecords } from './useWorkoutRecords';

interface TodayWorkoutCardProps {
  workouts: readonly WorkoutRecord[];
  /** Whether there are no others: without any, it isn't known yet whether there is one. */
  complete: boolean;
  /**
   * Handed on to `useWorkoutRecords` as it is; the card itself doesn't look into it.
   */
  refreshKey: unknown;
  onOpen: (workoutId: Id) => void;
  /**
   * Without it `TodayWorkout` gets no start handler at all, rather than one that does nothing.
   */
  onStart?: (workout: WorkoutRecord) => void;
  onCalendar: () => void;
}

/** What there is to train today, and what became of it. */
export function TodayWorkoutCard({
  workouts,
  complete,
  refreshKey,
  onOpen,
  onStart,
  onCalendar,
}: TodayWorkoutCardProps) {
  const theme = useXeltoTheme();
  const { shown, loading, partial } = useWorkoutRecords(workouts, refreshKey);
  const { starting, start } = useStart(shown, loading, onStart);
  const note = [styles.note, { color: theme.textMuted, fontFamily: theme.fontRegular }];
  return (
    <HomeOverviewSurface testID="today-workout-card">
      <Row style={styles.head}>
        <Heading style={styles.title}>{t('home.todayCard.title')}</Heading>
        <DSIconButton
          variant="ghost"
          size="sm"
          icon={<Icon name="ion/calendar-outline" size={20} color={theme.textMuted} />}
          accessibilityLabel={t('home.todayCard.calendar')}
          onPress={onCalendar}
        />
      </Row>
      {shown.length === 0 && (
        <>
          {complete && <DataText style={note}>{t('home.todayCard.empty')}</DataText>}
          <DSButton variant="glass" label={t('home.todayCard.calendar')} onPress={onCalendar} />
        </>
      )}
      {shown.map((workout) => (
        <View
          key={workout.id}
          style={shown.length > 1 && [styles.divided, { borderTopColor: theme.hairline }]}
        >
          <RecordBoundary>
            <TodayWorkout
              workout={workout}
              starting={starting === workout.id}
              onOpen={() => onOpen(workout.id)}
              onStart={onStart && (() => start(workout.id))}
            />
          </RecordBoundary>
        </View>
      ))}
      {partial && <DataText style={note}>{t('home.todayCard.partial')}</DataText>}
    </HomeOverviewSurface>
  );
}

/** The recorder follows the steps of the full record: a quick press waits for it. */
function useStart(
  shown: readonly WorkoutRecord[],
  loading: boolean,
  onStart: ((workout: WorkoutRecord) => void) | undefined,
) {
  // Id of the workout waiting to start, undefined when none is. There is one slot, so pressing a
  // second workout while the first still waits replaces it.
  const [starting, start] = useState<Id>();
  const active = useIsFocused();
  // An effect event sees the latest `shown` and `onStart` without being a dependency, so a new
  // list or callback alone doesn't run the effect again.
  const go = useEffectEvent(() => {
    // Finds nothing if the workout has left the list since the press; the press then lapses.
    const workout = shown.find(({ id }) => id === starting);
    // Cleared in each case, even when nothing starts. A leftover id would start the workout at the
    // next change of loading or focus, for example on coming back to the home.
    start(undefined);
    if (workout && active) onStart?.(workout);
  });
  // Pressing workout 2 while loading just sets `starting` to 2; when `loading` turns false the
  // effect runs again and `go` hands the record over. Losing focus also leads to `go`, but there
  // it merely clears the id.
  useEffect(() => {
    if (starting !== undefined && (!loading || !active)) go();
  }, [starting, loading, active]);
  return { starting, start };
}

const styles = StyleSheet.create({
  head: { justifyContent: 'space-between', gap: 8 },
  title: { flex: 1, fontSize: 17, lineHeight: 28 },
  note: { fontSize: 13, lineHeight: 22 },
  divided: { paddingTop: 12, borderTopWidth: StyleSheet.hairlineWidth },
});
