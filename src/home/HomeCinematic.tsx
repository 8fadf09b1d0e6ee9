import { Suspense, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import { sameId } from '#/backend/store/ids';
import { useAppSelector } from '#/backend/store/store';
import type { Athlete, Id } from '#/backend/types';
import { formatDay } from '#/locale/serverDay';
import { DailyCheckinCard } from '#/wellness/checkin/cards/DailyCheckinCard';
import { RingTrendsCard } from '#/wellness/ring/RingTrendsCard';
import { isAthleteUser } from '#/workout-model/role';
import { HealthEntry } from './cards/HealthEntry';
import { HomeEventCountdown } from './cards/HomeEventCountdown';
import { HomeFormHero } from './cards/HomeFormHero';
import { TodayWorkoutCard } from './cards/TodayWorkoutCard';
import { HomeCoachInvite } from './coach/HomeCoachInvite';
import { HomeWelcome } from './coach/HomeWelcome';
import { HomeOverviewContext } from './HomeOverviewSurface';
import { PeakPreview } from './laterCards';
import { Near } from './nearby';
import { type HomeSnapshot, shouldShowHomeWelcome, workoutsOfDay } from './snapshot';
import { useHomeWays } from './useHomeWays';

interface HomeCinematicProps {
  data: HomeSnapshot | undefined;
  refreshKey: number;
  /** The home is in front. */
  active: boolean;
  athleteId?: Id;
  athleteSnapshot?: Athlete;
}

/** An athlete's day as a column of cards. */
export function HomeCinematic({
  data,
  refreshKey,
  active,
  athleteId,
  athleteSnapshot,
}: HomeCinematicProps) {
  const today = useToday();
  const userId = useAppSelector(({ Me }) => Me?.user?.id);
  const isAthlete = useAppSelector(({ Me }) => isAthleteUser(Me?.user));
  const isOwn = athleteId === undefined || sameId(athleteId, userId);
  const workouts = useMemo(() => workoutsOfDay(data, today), [data, today]);
  const { open, start, showWorkout, showEvent, showCalendar } = useHomeWays(workouts, today);

  if (isOwn && isAthlete && shouldShowHomeWelcome(data)) {
    const devices = [...(data?.devices?.cycling ?? []), ...(data?.devices?.recovery ?? [])];
    return <HomeWelcome active={active} connected={devices.some(({ connected }) => connected)} />;
  }
  return (
    <HomeOverviewContext value={false}>
      <View style={styles.column}>
        <HomeFormHero
          tsb={data?.today_trends?.tsb}
          ctl={data?.today_trends?.ctl}
          date={formatDay(data?.readOn ?? today, {
            day: 'numeric',
            month: 'long',
            year: 'numeric',
          })}
          active={active}
          onPress={() => open('readinessChart', { athleteId, metric: 'readiness' })}
        />
        <RingTrendsCard onConnect={() => open('connections', undefined, 'setting')} />
        {isOwn && <HomeCoachInvite findCoach />}
        {isOwn && <HealthEntry onPress={() => open('health')} />}
        <DailyCheckinCard variant="home" active={active} />
        <TodayWorkoutCard
          workouts={workouts}
          refreshKey={refreshKey}
          onStart={start}
          onOpen={showWorkout}
          onCalendar={showCalendar}
        />
        <HomeEventCountdown
          events={[...(data?.events ?? []), ...(data?.up_coming_events ?? [])]}
          today={today}
          onOpen={showEvent}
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
  column: { direction: 'ltr', gap: 12, paddingHorizontal: 16 },
});
