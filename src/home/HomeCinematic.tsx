import { Suspense } from 'react';
import { StyleSheet, View } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import { sameId } from '#/backend/store/ids';
import { useAppSelector } from '#/backend/store/store';
import type { Athlete, Id } from '#/backend/types';
import { recorderParams } from '#/calendar/days/workouts';
import { eventRoute } from '#/calendar/entries/events/eventRoute';
import { useScreen } from '#/shell/navigation/useScreen';
import { DailyCheckinCard } from '#/wellness/checkin/cards/DailyCheckinCard';
import { giveDayInfo } from '#/workout-model/days/dayInfo';
import { HealthEntry } from './cards/HealthEntry';
import { HomeEventCountdown } from './cards/HomeEventCountdown';
import { TodayWorkoutCard } from './cards/TodayWorkoutCard';
import { HomeOverviewContext } from './HomeOverviewSurface';
import { lazyCard } from './lazyCard';
import { Near } from './nearby';
import { type HomeSnapshot, workoutsOfDay } from './snapshot';

/** Brings the charts along. */
const PeakPreview = lazyCard(
  async () =>
    (await import('#/charts/dashboard/preview/ProfilePeakPreviewCard')).ProfilePeakPreviewCard,
);

interface HomeCinematicProps {
  data: HomeSnapshot | undefined;
  refreshKey: number;
  athleteId?: Id;
  athleteSnapshot?: Athlete;
}

/** An athlete's day as a column of cards. */
export function HomeCinematic({
  data,
  refreshKey,
  athleteId,
  athleteSnapshot,
}: HomeCinematicProps) {
  const { open, openWorkout } = useScreen<'homeDashboard'>();
  const today = useToday();
  const userId = useAppSelector(({ Me }) => Me?.user?.id);
  const isOwn = athleteId === undefined || sameId(athleteId, userId);
  const workouts = workoutsOfDay(data, today);

  const showWorkout = (id: Id) => {
    const workout = workouts.find((each) => sameId(each.id, id));
    const day = giveDayInfo(workout?.workout_day) ?? giveDayInfo(today);
    openWorkout({
      id: Number(id),
      year: day?.JYear,
      month: day?.JMonth,
      day: day?.JDay,
      dayOfWeek: day?.dayOfWeek,
      from: 'athleteHome',
    });
  };

  return (
    <HomeOverviewContext value={false}>
      <View style={styles.column}>
        {isOwn && <HealthEntry onPress={() => open('health')} />}
        <DailyCheckinCard />
        <TodayWorkoutCard
          workouts={workouts}
          refreshKey={refreshKey}
          onStart={(workout) => open('recordWorkout', recorderParams(workout), 'calendarStack')}
          onOpen={showWorkout}
          onCalendar={() => open('calendar', undefined, 'calendarStack')}
        />
        <HomeEventCountdown
          events={[...(data?.events ?? []), ...(data?.up_coming_events ?? [])]}
          today={today}
          onOpen={(event) => open('event', eventRoute(event, today), 'calendarStack')}
        />
        {athleteId !== undefined && (
          <Near height={420}>
            <Suspense>
              <PeakPreview
                athleteId={athleteId}
                athleteSnapshot={athleteSnapshot}
                homeData={data}
              />
            </Suspense>
          </Near>
        )}
      </View>
    </HomeOverviewContext>
  );
}

const styles = StyleSheet.create({
  column: { direction: 'ltr', gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
});
