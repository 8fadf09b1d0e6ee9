/*
 * Shows one week as a header with its plan progress and a row for each day entry. The anchor day
 * is reduced to the start of its week, the slide hook answers with the week to show, and entries,
 * header and row keys all follow from that answer. Each row reports its layout to the scrolling
 * hook, which needs it to find the selected day. Rows pass through an entrance wrapper that tells
 * them whether to fade in or stand still.
 */
import { type ReactNode, type RefObject, useEffect, useMemo, useState } from 'react';
import {
  Animated,
  Easing,
  type LayoutChangeEvent,
  type ScrollViewInstance,
  StyleSheet,
  View,
} from 'react-native';
import type { AtpWeek } from '#/backend/types';
import { EnterOnce, useIsKept } from '#/design/motion/cardEntrance';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { useReducedMotion } from '#/design/motion/reducedMotion';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import type { CalendarDay } from '#/locale/dayNumbers';
import { jalaliToDate } from '#/locale/jalali';
import { useLocale } from '#/locale/useLocale';
import type { CalendarDayMap } from '../days/dayMap';
import { calendarListWeekTitle } from '../days/listDates';
import type { AgendaHost } from './agendaHost';
import { CalendarDayRow } from './CalendarDayRow';
import { CalendarWeekProgress } from './CalendarWeekProgress';
import { useAnnualWeeks } from './useAnnualWeeks';
import { useScrollToDay } from './useScrollToDay';
import { useWeekSlide } from './useWeekSlide';
import { buildWeekEntries, type CalendarWeekEntry, dateKeyOf, weekStart } from './weekEntries';
import { calendarWeekPlanProgress } from './weekPlan';

interface CalendarWeekDetailProps {
  /** Only its week counts. */
  weekAnchor: CalendarDay;
  selectedDateKey: string;
  /** Another number brings the selected day into view again. */
  focusRequest: number;
  refreshing?: boolean;
  dayByKey: CalendarDayMap;
  /** What the agenda scrolls in. */
  scrollRef: RefObject<ScrollViewInstance | null>;
  host: AgendaHost;
}

/** The seven days of a week with all that they hold. */
export function CalendarWeekDetail({
  weekAnchor,
  selectedDateKey,
  focusRequest,
  refreshing = false,
  dayByKey,
  scrollRef,
  host,
}: CalendarWeekDetailProps) {
  // Below this line only shownStart counts as the week. Reading weekAnchor again further down
  // could mix two weeks while the slide is under way.
  const { shownStart, sliding, style } = useWeekSlide(weekStart(weekAnchor));
  // The state has no setter, so this stays the week shown at mounting. It is compared below to
  // tell that week from those reached later.
  const [openedWeek] = useState(shownStart);
  // Rebuilt only when the week or the map itself is another one, so a change to the days has to
  // come as a new map.
  const entries = useMemo(() => buildWeekEntries(shownStart, dayByKey), [shownStart, dayByKey]);
  const weeks = useAnnualWeeks(host.userId, refreshing);
  // The request joins user and number, so a change of either makes a new one. It counts as settled
  // once the annual weeks are known and no entry is pending; until then the header and the rows
  // can still change their height. A finger moving over the list calls letGo.
  const { onRowLayout, letGo } = useScrollToDay({
    scrollRef,
    dateKeys: entries.map(({ dateKey }) => dateKey),
    selected: selectedDateKey,
    request: `${host.userId} ${focusRequest}`,
    settled: weeks !== undefined && !entries.some(({ item }) => item.calendarPending),
    paused: sliding,
  });
  // The week's start is part of each row's key, so another week mounts new rows and their entrance
  // can begin anew. With the date alone as key that would hang on the dates differing. Only rows
  // of the first week that are no longer pending are marked as kept.
  return (
    <Animated.View style={style} onTouchMove={letGo}>
      <View onLayout={(event) => onRowLayout('', event)}>
        <WeekHeader
          start={shownStart}
          entries={entries}
          dayByKey={dayByKey}
          weeks={weeks}
          host={host}
        />
      </View>
      {entries.map(({ dateKey, item }, index) => (
        <EnterOnce
          key={`${shownStart}-${dateKey}`}
          id={`${host.userId} ${dateKey}`}
          kept={shownStart === openedWeek && !item.calendarPending}
        >
          <AnimatedWeekDayBlock index={index} onLayout={(event) => onRowLayout(dateKey, event)}>
            <CalendarDayRow item={item} selected={dateKey === selectedDateKey} host={host} />
          </AnimatedWeekDayBlock>
        </EnterOnce>
      ))}
    </Animated.View>
  );
}

interface WeekHeaderProps extends Pick<CalendarWeekDetailProps, 'dayByKey' | 'host'> {
  start: number;
  entries: readonly CalendarWeekEntry[];
  /** Of the annual plan; nothing while nobody knows them. */
  weeks: readonly AtpWeek[] | undefined;
}

/**
 * The entry's day is converted to a number before the Jalali date is built. Without an entry, as
 * in an empty list, today stands in, so the title always has two dates.
 */
const dateOf = (entry: CalendarWeekEntry | undefined): Date =>
  entry ? jalaliToDate({ ...entry.item, day: Number(entry.item.day) }) : new Date();

function WeekHeader({ start, entries, dayByKey, weeks, host }: WeekHeaderProps) {
  const theme = useXeltoTheme(host.themeMode);
  const { locale } = useLocale();
  // Unknown weeks are passed on as an empty plan. The days' extras are looked up by date key, so
  // the sum follows the same map as the rows.
  const progress = useMemo(
    () =>
      calendarWeekPlanProgress(start, weeks ?? [], (day) => dayByKey.get(dateKeyOf(day))?.extra),
    [start, weeks, dayByKey],
  );
  return (
    <View style={styles.header}>
      <DataText
        calendar
        accessibilityRole="header"
        style={[styles.title, { color: theme.text, fontFamily: theme.fontBold }]}
      >
        {calendarListWeekTitle(dateOf(entries[0]), dateOf(entries.at(-1)), locale)}
      </DataText>
      <CalendarWeekProgress progress={progress} themeMode={host.themeMode} />
    </View>
  );
}

interface AnimatedWeekDayBlockProps {
  index: number;
  onLayout: (event: LayoutChangeEvent) => void;
  children: ReactNode;
}

/**
 * Row 0 starts at once and ends after 300 ms; row 6 waits 6 × 52 = 312 ms and ends after 612 ms.
 */
const ROW_MS = 300;
const STAGGER_MS = 52;

/** Fades up when its week comes for the first time, one row after the other. */
function AnimatedWeekDayBlock({ index, onLayout, children }: AnimatedWeekDayBlockProps) {
  const reduced = useReducedMotion();
  const still = useIsKept() || reduced;
  // Starting at 1 for a still row avoids a first frame in which it is invisible. The value is made
  // once and survives later renders.
  const [progress] = useState(() => new Animated.Value(still ? 1 : 0));
  // If the row becomes still during its entrance, the cleanup stops the animation and the value
  // jumps to its end, so the row can't stay half faded.
  useEffect(() => {
    if (still) {
      progress.setValue(1);
      return undefined;
    }
    const entrance = Animated.timing(progress, {
      toValue: 1,
      duration: ROW_MS,
      delay: index * STAGGER_MS,
      easing: Easing.out(Easing.cubic),
      useNativeDriver,
    });
    entrance.start();
    return () => entrance.stop();
  }, [index, progress, still]);
  // The same value drives both effects: at 0.5 the row is half opaque and 6 points below its
  // place.
  const translateY = progress.interpolate({ inputRange: [0, 1], outputRange: [12, 0] });
  return (
    <Animated.View onLayout={onLayout} style={{ opacity: progress, transform: [{ translateY }] }}>
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  header: { paddingTop: 20, paddingBottom: 10 },
  title: { fontSize: 16 },
});
