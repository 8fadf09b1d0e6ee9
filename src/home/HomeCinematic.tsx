/*
 * Lays out an athlete's day as a column of cards, or puts the welcome in place of the whole
 * column. The snapshot may still be missing, so what is read from it is optional and the cards get
 * undefined. The hero stands outside Below and is drawn at once; the other cards come when Below
 * lets them. Today's workouts go both to their card and to useHomeWays, whose functions serve as
 * press handlers throughout the column.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import { sameId } from '#/backend/store/ids';
import { useAppSelector } from '#/backend/store/store';
import type { Athlete, Id } from '#/backend/types';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { dayText } from '#/locale/serverDay';
import { DailyCheckinCard } from '#/wellness/checkin/cards/DailyCheckinCard';
import { RingTrendsCard } from '#/wellness/ring/RingTrendsCard';
import { isAthleteUser } from '#/workout-model/role';
import { Below } from './Below';
import { HealthEntry } from './cards/HealthEntry';
import { HomeEventCountdown } from './cards/HomeEventCountdown';
import { HomeFitnessRamp } from './cards/HomeFitnessRamp';
import { HomeFormHero } from './cards/HomeFormHero';
import { HomeRecentRecords } from './cards/HomeRecentRecords';
import { HomeTrendCard } from './cards/HomeTrendCard';
import { HomeWatchConnection } from './cards/HomeWatchConnection';
import { ReadinessThresholds } from './cards/ReadinessThresholds';
import { TodayWorkoutCard } from './cards/TodayWorkoutCard';
import { useHomeDevices } from './cards/useHomeDevices';
import { WhoopHealthCard } from './cards/WhoopHealthCard';
import { HomeCoachInvite } from './coach/HomeCoachInvite';
import { HomeWelcome } from './coach/HomeWelcome';
import { HomeOverviewContext } from './HomeOverviewSurface';
import { Near } from './nearby';
import { PeakPreview } from './PeakPreview';
import {
  type HomeSnapshot,
  isConnectedWhoopHealth,
  knowsDay,
  shouldShowHomeWelcome,
  workoutsOfDay,
} from './snapshot';
import { backHome, useHomeWays } from './useHomeWays';

interface HomeCinematicProps {
  /**
   * AthleteHome passes it on unchecked, so it can be undefined here.
   */
  data: HomeSnapshot | undefined;
  refreshKey: number;
  /** The home is in front. */
  active: boolean;
  /**
   * Missing means the home of whoever is signed in.
   */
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
  // OwnHome makes a number of the id, while the store keeps it as it came, so the two are compared
  // with sameId rather than by identity. The watch, the coach's invitation and the health entry
  // depend on this.
  const isOwn = athleteId === undefined || sameId(athleteId, userId);
  // The list stays the same array until the snapshot or the day changes; a new day picks anew from
  // the same snapshot.
  const workouts = useMemo(() => workoutsOfDay(data, today), [data, today]);
  const devices = useHomeDevices(athleteId ?? userId, data?.devices, athleteSnapshot);
  const history = data?.readiness?.history;
  const daily = data?.trend_daily;
  const whoop = data?.whoop_health;
  // Never undefined, so it can be spread and counted below.
  const ahead = data?.up_coming_events ?? [];
  // An athleteId that is missing stays missing here, whereas the devices fall back to the user's
  // own.
  const about = { athleteId, athleteSnapshot, refreshKey };
  const { open, start, showWorkout, showEvent, showEvents, showCalendar } = useHomeWays(
    workouts,
    today,
  );
  const showReadiness = () => open('readinessChart', { athleteId, metric: 'readiness' });

  // This return has to stay below all the hooks: the welcome can give way to the column between
  // two renders, and React needs the same hooks in each.
  if (isOwn && isAthlete && shouldShowHomeWelcome(data)) {
    // One connected device of either kind is enough: an unconnected one under cycling and a
    // connected one under recovery give true. Without a snapshot the list is empty, which gives
    // false.
    const linked = [...(data?.devices?.cycling ?? []), ...(data?.devices?.recovery ?? [])];
    return <HomeWelcome active={active} connected={linked.some(({ connected }) => connected)} />;
  }
  // Today's events go before those ahead. The list is offered from two upcoming ones on: one today
  // and one ahead make two events for the countdown, but no list. An empty history and an empty
  // daily both count as 0, so the ramp stands in for the trend card.
  return (
    <HomeOverviewContext value={false}>
      <View style={styles.column}>
        <HomeFormHero
          tsb={data?.today_trends?.tsb}
          ctl={data?.today_trends?.ctl}
          date={dayText(data?.day ?? today)}
          active={active}
          onPress={showReadiness}
        />
        <Below active={active}>
          <RingTrendsCard onConnect={() => open('connections', backHome, 'setting')} />
          {isOwn && <HomeWatchConnection devices={devices} />}
          {isOwn && isAthlete && <HomeCoachInvite findCoach />}
          {isOwn && <HealthEntry onPress={() => open('health')} />}
          <DailyCheckinCard variant="home" active={active} />
          <TodayWorkoutCard
            workouts={workouts}
            complete={knowsDay(data, today)}
            refreshKey={refreshKey}
            onStart={start}
            onOpen={showWorkout}
            onCalendar={showCalendar}
          />
          <Near height={158}>
            <ReadinessThresholds {...about} variant="home" />
          </Near>
          <RecordBoundary>
            <HomeEventCountdown
              events={[...(data?.events ?? []), ...ahead]}
              today={today}
              onOpen={showEvent}
              onList={ahead.length > 1 ? () => showEvents(ahead) : undefined}
            />
          </RecordBoundary>
          <Near height={300}>
            {history?.length || daily?.length ? (
              <HomeTrendCard
                athleteId={athleteId}
                refreshKey={refreshKey}
                history={history}
                daily={daily}
                weeklyDaily={data?.current_week_summary?.daily}
              />
            ) : (
              <HomeFitnessRamp
                athleteId={athleteId}
                refreshKey={refreshKey}
                onOpen={showReadiness}
              />
            )}
          </Near>
          {whoop && isConnectedWhoopHealth(whoop) && <WhoopHealthCard summary={whoop} />}
          {athleteId !== undefined && (
            <Near height={420}>
              <PeakPreview
                athleteId={athleteId}
                athleteSnapshot={athleteSnapshot}
                homeData={data}
              />
            </Near>
          )}
          <Near height={420}>
            <HomeRecentRecords {...about} />
          </Near>
        </Below>
      </View>
    </HomeOverviewContext>
  );
}

/**
 * Below returns its children without a view around them, so this gap separates them as well as the
 * hero.
 */
const styles = StyleSheet.create({
  column: { gap: 12, paddingHorizontal: 16 },
});
