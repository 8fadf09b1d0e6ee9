/*
 * Runs the training calendar with generated days in a frame of fixed height, without a backend.
 * The sample days are built once and turned into a map, while the selected date key is the one
 * value that navigation, the agenda and the date sheet all change. The week on display is derived
 * from that key on each render, so the two cannot drift apart. A navigation container with a
 * single screen surrounds the calendar, and its handling of the document title is switched off so
 * that it leaves the browser's title alone.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useState } from 'react';
import { View } from 'react-native';
import type { CalendarDayItem, WorkoutRecord } from '#/backend/types';
import type { AgendaHost } from '#/calendar/agenda/agendaHost';
import { CalendarPwaLayout } from '#/calendar/CalendarPwaLayout';
import { todayDateKey } from '#/calendar/days/dayKeys';
import { buildDayMap } from '#/calendar/days/dayMap';
import { CalendarDateSheet } from '#/design/calendar/CalendarDateSheet';
import { useXeltoTheme } from '#/design/theme/provider';
import { addJalaliDays, jalaliDateKey, parseJalaliDateKey, todayJalali } from '#/locale/jalali';
import type { Navigator } from '#/shell/navigation/navigate';
import { ShareCalendarWorkout } from '../composed/CalendarScreen';
import { Sample } from './Sample';

/**
 * Has no total_time key, which is what keeps it in the days from today onwards.
 */
const planned = { total_time_planned: 3600 };
const done = { total_time: 3500 };
/**
 * Repeats every seven days by index, not by weekday. The seven entries match the % 7 below; with
 * fewer, some days would fall back to an empty list.
 */
const patterns: Partial<WorkoutRecord>[][] = [
  [done],
  [{ ...done, annual_records_count: 2 }],
  [planned, done],
  [{ workout_type_id: 7 }],
  [planned],
  [],
  [{ ...done, annual_records_count: 1 }, planned],
];

/** Half a year around today. */
function sampleDays(): CalendarDayItem[] {
  const { year, month, dat } = todayJalali();
  // Index 0 lies 90 days back, index 90 is today and index 179 lies 89 days ahead.
  return Array.from({ length: 180 }, (_, at) => {
    const { dat: day, ...date } = addJalaliDays(year, month, dat, at - 90);
    // From today on, workouts with a total_time key are dropped, since they count as done. Today
    // is index 90, and 90 % 7 = 6 selects the last pattern: its finished workout goes and the
    // planned one stays. The next day selects pattern 0 and ends up empty.
    const recorded = (patterns[at % 7] ?? []).filter(
      (workout) => at < 90 || !('total_time' in workout),
    );
    return {
      ...date,
      day,
      extra: {
        workouts: recorded as WorkoutRecord[],
        today: at === 90 ? { readiness: 61, recovery: -8 } : undefined,
      },
    };
  });
}

const nothing = () => undefined;
/**
 * Created once at module level; inside a component, each render would produce a new navigator and
 * remount the screen.
 */
const Stack = createNativeStackNavigator();

/** The training calendar in the size of a phone. */
export const TrainingCalendarGallery = () => (
  <Sample title="CalendarPwaLayout">
    <View style={{ height: 640, marginHorizontal: -16 }}>
      <NavigationContainer documentTitle={{ enabled: false }}>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="calendar" component={SampleCalendar} />
        </Stack.Navigator>
      </NavigationContainer>
    </View>
  </Sample>
);

function SampleCalendar() {
  // Built on the first render only. There is no setter and onEnsureMonth loads nothing, so dates
  // outside the 180 days have no entry.
  const [dayByKey] = useState(() => buildDayMap(sampleDays()));
  const [selectedDateKey, setSelected] = useState(todayDateKey);
  const [asking, setAsking] = useState(false);
  // Falls back to a fixed date if the key cannot be parsed, so the layout gets an anchor in any
  // case.
  const weekAnchor = parseJalaliDateKey(selectedDateKey) ?? { year: 1405, month: 1, day: 1 };
  // Counts from the anchor in days: a week is passed as 7 and a month as 30, so two weeks back is
  // -14.
  const move = (days: number) => {
    const { year, month, day } = weekAnchor;
    const next = addJalaliDays(year, month, day, days);
    setSelected(jalaliDateKey(next.year, next.month, next.dat));
  };
  // The theme hook is called within this literal, so the literal must be evaluated on every
  // render.
  const host: AgendaHost = {
    navigation: {} as Navigator,
    userId: 1,
    athleteName: 'Sara',
    themeMode: useXeltoTheme().name,
    ShareButton: ShareCalendarWorkout,
    onSelectDay: setSelected,
    onLongPressItem: nothing,
  };
  // The date sheet's result loses its leading zeros before it is stored: 1405/01/09 becomes
  // 1405/1/9, while 1405/10/10 stays as it is.
  return (
    <>
      <CalendarPwaLayout
        dayByKey={dayByKey}
        selectedDateKey={selectedDateKey}
        weekAnchor={weekAnchor}
        refreshing={false}
        onRefresh={nothing}
        onSelectDay={setSelected}
        host={host}
        onMoveWeeks={(weeks) => move(7 * weeks)}
        onMoveMonths={(months) => move(30 * months)}
        onToday={() => setSelected(todayDateKey())}
        onOpenDatePicker={() => setAsking(true)}
        onUpload={nothing}
        onEnsureMonth={async () => undefined}
      />
      <CalendarDateSheet
        visible={asking}
        value={selectedDateKey}
        onRequestClose={() => setAsking(false)}
        onConfirm={(date) => setSelected(date.replaceAll('/0', '/'))}
      />
    </>
  );
}
