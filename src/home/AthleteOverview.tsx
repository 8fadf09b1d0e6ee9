/*
 * Draws one athlete's day flat, as sections within a page that stands around it. The snapshot
 * comes in as a prop, and useToday picks from it the workouts that are listed and dates what is
 * added from here. The context is set to true around the cards, so a HomeOverviewSurface below it
 * turns into a transparent section instead of glass. Presses leave through the functions of
 * useHomeWays. The local components get their day, handlers and texts from above and keep no
 * state.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import type { Athlete, CalendarEvent, Id, WorkoutRecord } from '#/backend/types';
import { CalendarWorkoutCard } from '#/calendar/agenda/CalendarWorkoutCard';
import { useMayAdd } from '#/calendar/editRights';
import { untilEventText } from '#/calendar/entries/events/eventRoute';
import { DSIconButton } from '#/design/controls/DSIconButton';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import {
  dateKeyOfDay,
  daysBetween,
  dayText,
  type ServerDay,
  serverDay,
  shortDayText,
} from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { CoachDailyCheckinCard } from '#/wellness/checkin/cards/CoachDailyCheckinCard';
import { CalendarWorkoutShareButton } from '#/workout/detail/share/CalendarWorkoutShareButton';
import { toXeltoWorkoutItem } from '#/workout-model/days/workoutItem';
import { HomeReadinessCard } from './cards/HomeReadinessCard';
import { HomeRecentRecords } from './cards/HomeRecentRecords';
import { HomeTrendCard } from './cards/HomeTrendCard';
import { useHomeDevices } from './cards/useHomeDevices';
import { WhoopHealthCard } from './cards/WhoopHealthCard';
import { HomeOverviewContext, HomeOverviewSurface } from './HomeOverviewSurface';
import { Near } from './nearby';
import { PeakPreview } from './PeakPreview';
import { type HomeSnapshot, isConnectedWhoopHealth, knowsDay, workoutsOfDay } from './snapshot';
import { backHome, useHomeWays } from './useHomeWays';

/**
 * AthleteHome draws this with a snapshot and an athlete's id in hand, so both are required here,
 * unlike in HomeCinematic.
 */
interface AthleteOverviewProps {
  data: HomeSnapshot;
  refreshKey: number;
  athleteId: Id;
  athleteSnapshot?: Athlete;
}

/** An athlete's day as part of the page on which a coach looks at it. */
export function AthleteOverview({
  data,
  refreshKey,
  athleteId,
  athleteSnapshot,
}: AthleteOverviewProps) {
  // It may differ from data.day: the chip names the snapshot's day, while workouts and countdown
  // go by this one.
  const today = useToday();
  const workouts = workoutsOfDay(data, today);
  const { open, showEvent, showWorkout } = useHomeWays(workouts, today);
  // What is added from here starts with today's date, even while the snapshot is still of another
  // day.
  const date = dateKeyOfDay(today);
  const devices = useHomeDevices(athleteId, data.devices, athleteSnapshot);
  const readiness = data.readiness?.today;
  const whoop = data.whoop_health;
  // An empty list gives undefined at index 0, so the upcoming events get their turn: with no event
  // today and races on the 21st and 22nd, the one on the 21st is shown. Nothing is sorted here, so
  // the nearest has to come first in the list.
  const event = data.events?.[0] ?? data.up_coming_events?.[0];
  const mayAdd = useMayAdd(athleteId);
  // The right is asked for each route by itself. Without it the result is undefined rather than a
  // handler that does nothing, and Section then leaves out its button.
  const adding = (route: 'add' | 'eventForm') =>
    mayAdd(route) ? () => open(route, { data: { date }, ...backHome }, 'calendarStack') : undefined;
  // The workouts are called empty only if the snapshot knows today. If it is of another day and
  // has none for this one, the section shows its title alone, as none may merely mean not loaded.
  // The keys give another event or workout a fresh boundary, so nothing of the former record's
  // state carries over.
  return (
    <HomeOverviewContext value={true}>
      <View>
        <DayChip day={data.day} />
        {readiness && (
          <HomeReadinessCard
            today={readiness}
            ctl={data.today_trends?.ctl}
            tsb={data.today_trends?.tsb}
            athleteUserId={athleteId}
            athleteSnapshot={athleteSnapshot}
            showThresholds={false}
            devices={devices}
          />
        )}
        <View style={styles.card}>
          <CoachDailyCheckinCard athleteId={Number(athleteId)} />
        </View>
        <Near height={300}>
          <View style={styles.card}>
            <HomeTrendCard
              athleteId={athleteId}
              refreshKey={refreshKey}
              history={data.readiness?.history}
              daily={data.trend_daily}
              weeklyDaily={data.current_week_summary?.daily}
            />
          </View>
        </Near>
        <Near height={420}>
          <View style={styles.card}>
            <PeakPreview athleteId={athleteId} athleteSnapshot={athleteSnapshot} homeData={data} />
          </View>
        </Near>
        {whoop && isConnectedWhoopHealth(whoop) && <WhoopHealthCard summary={whoop} />}
        <Section
          title={t('native.n6eb886ee4ebf')}
          onAdd={adding('eventForm')}
          empty={event ? undefined : t('native.nbd269f557e02')}
        >
          {event && (
            <RecordBoundary key={event.id}>
              <NextEvent event={event} today={today} onPress={() => showEvent(event)} />
            </RecordBoundary>
          )}
        </Section>
        <Section
          title={t('native.nf5cb1cb305f8')}
          onAdd={adding('add')}
          empty={
            workouts.length > 0 || !knowsDay(data, today) ? undefined : t('native.n2784c80585e9')
          }
        >
          {workouts.map((workout) => (
            <RecordBoundary key={workout.id}>
              <DayWorkout workout={workout} onPress={() => showWorkout(workout.id)} />
            </RecordBoundary>
          ))}
        </Section>
        <Near height={420}>
          <HomeRecentRecords
            athleteId={athleteId}
            athleteSnapshot={athleteSnapshot}
            refreshKey={refreshKey}
          />
        </Near>
      </View>
    </HomeOverviewContext>
  );
}

/**
 * Gets the snapshot's day, not today: for a home loaded on the 20th and still shown on the 21st it
 * says the 20th.
 */
function DayChip({ day }: { day: ServerDay }) {
  const theme = useXeltoTheme();
  return (
    <Row style={styles.chipRow}>
      <DataText
        calendar
        kind="mediumLoose"
        tone="muted"
        bold
        style={[styles.chip, { backgroundColor: theme.control }]}
      >
        {dayText(day)}
      </DataText>
    </Row>
  );
}

interface SectionProps {
  /**
   * Is also read out as part of the button's label.
   */
  title: string;
  /** Missing for whoever may add nothing. */
  onAdd: (() => void) | undefined;
  /** Says that there is nothing. */
  empty?: string;
  /**
   * Drawn even when there is an empty text, so the caller has to see to it that just one of them
   * is there.
   */
  children: ReactNode;
}

/**
 * Takes its look from HomeOverviewSurface, and is flat only because AthleteOverview sets the
 * context around it.
 */
function Section({ title, onAdd, empty, children }: SectionProps) {
  const theme = useXeltoTheme();
  // Both sections have the same plus sign, so the label adds the title; otherwise a screen reader
  // couldn't tell the two buttons apart.
  return (
    <HomeOverviewSurface>
      <Row style={styles.head}>
        <Heading style={styles.title}>{title}</Heading>
        {onAdd && (
          <DSIconButton
            size="sm"
            icon={<Icon name="ion/add" size={20} color={theme.text} />}
            accessibilityLabel={`${t('fab.add')}: ${title}`}
            onPress={onAdd}
          />
        )}
      </Row>
      {empty && (
        <DataText kind="mediumLoose" tone="muted">
          {empty}
        </DataText>
      )}
      {children}
    </HomeOverviewSurface>
  );
}

interface NextEventProps {
  event: CalendarEvent;
  /**
   * Handed down rather than asked for again, so that the countdown and the workouts go by the same
   * day.
   */
  today: ServerDay;
  onPress: () => void;
}

function NextEvent({ event, today, onPress }: NextEventProps) {
  const theme = useXeltoTheme();
  // Stands first in the list of styles, so styles.event can override what it sets.
  const { row } = useAppLayout();
  const day = serverDay(event.event_date);
  // May be empty. Then a fixed text takes its place and the date on the right is left out, so both
  // uses below have to test the same value.
  const until = untilEventText(daysBetween(today, day));
  return (
    <PressTarget onPress={onPress} style={[row, styles.event, { backgroundColor: theme.control }]}>
      <Icon name="ion/flag-outline" size={22} color={theme.accentText} />
      <View style={styles.words}>
        <DataText numberOfLines={2} kind="title" bold>
          {event.name || event.title}
        </DataText>
        <DataText kind="mediumLoose" tone="muted">
          {until || t('native.nb6e1a9a81c61')}
        </DataText>
      </View>
      {until !== '' && (
        <DataText calendar kind="mediumLoose" tone="muted">
          {shortDayText(day)}
        </DataText>
      )}
    </PressTarget>
  );
}

function DayWorkout({ workout, onPress }: { workout: WorkoutRecord; onPress: () => void }) {
  const theme = useXeltoTheme();
  // The press handler goes into the item, as the card gets no onPress of its own.
  const item = toXeltoWorkoutItem(workout, onPress);
  // For a workout that isn't done this is false, which React draws as nothing.
  const shareAction = item.done && <CalendarWorkoutShareButton workoutId={workout.id} compact />;
  return <CalendarWorkoutCard item={{ ...item, shareAction }} themeMode={theme.name} />;
}

/**
 * The chip needs its overflow hidden because iOS doesn't otherwise clip a text's background to
 * round corners. In the event's row, flex with a minWidth of 0 lets a long name wrap instead of
 * pushing the date out.
 */
const styles = StyleSheet.create({
  card: { paddingHorizontal: 16, paddingBottom: 12 },
  chipRow: { paddingHorizontal: 16, paddingVertical: 12 },
  chip: { paddingHorizontal: 12, paddingVertical: 4, borderRadius: 12, overflow: 'hidden' },
  head: { justifyContent: 'space-between' },
  title: { fontSize: 16, lineHeight: 26 },
  event: { justifyContent: 'flex-start', gap: 12, padding: 12, borderRadius: 16 },
  words: { flex: 1, minWidth: 0 },
});
