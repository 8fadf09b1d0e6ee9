import { useState } from 'react';
import { View } from 'react-native';
import { CalendarDateSheet } from '#/design/calendar/CalendarDateSheet';
import {
  type CalendarDayStatus,
  CalendarDayStatusMarker,
} from '#/design/calendar/CalendarDayStatusMarker';
import { DSCalendarNavigation } from '#/design/calendar/DSCalendarNavigation';
import { MiniStructureBar } from '#/design/calendar/MiniStructureBar';
import { monthLabels } from '#/design/calendar/monthLabels';
import { parseWorkoutStructure } from '#/design/calendar/structure';
import type { WeekStripDay } from '#/design/calendar/WeekTile';
import { XeltoNeumorphicDatePicker } from '#/design/calendar/XeltoNeumorphicDatePicker';
import {
  type CalendarGridCell,
  XeltoraCalendar,
  XeltoraCalendarEn,
  XeltoraCalendarFa,
} from '#/design/calendar/XeltoraCalendar';
import { XeltoWeekStrip } from '#/design/calendar/XeltoWeekStrip';
import { DSButton } from '#/design/controls/DSButton';
import { calendarDigits } from '#/design/text/digits';
import { useXeltoTheme } from '#/design/theme/provider';
import { jalaliMonths } from '#/locale/jalali';
import { getLocale, localeValue, usesJalali } from '#/locale/translate';
import { Sample } from './Sample';

const statuses: CalendarDayStatus[] = ['planned', 'done', 'missed', 'record', 'future'];

const marks = [
  ['done'],
  [],
  ['record', 'done', 'planned'],
  ['missed'],
  ['run'],
  ['done', 'missed'],
];

const month: CalendarGridCell[] = Array.from({ length: 35 }, (_, at) => {
  const day = at - 1;
  const filler = day < 1 || day > 31;
  return {
    key: `day ${at}`,
    day: filler ? '' : day,
    muted: filler,
    today: day === 12,
    workouts: filler ? [] : marks[at % marks.length],
  };
});

const structure = parseWorkoutStructure([
  {
    structure: {
      structure: [
        {
          steps: [
            { length: { value: 600 }, targets: [{ maxValue: 60 }], intensityClass: 'warmUp' },
          ],
        },
        {
          type: 'repetition',
          length: { value: 4 },
          steps: [
            { length: { value: 180 }, targets: [{ maxValue: 105 }], intensityClass: 'active' },
            { length: { value: 120 }, targets: [{ maxValue: 50 }], intensityClass: 'rest' },
          ],
        },
        {
          steps: [{ length: { value: 400 }, targets: [{ maxValue: 40 }], intensityClass: 'rest' }],
        },
      ],
    },
  },
]);

const week = (): WeekStripDay[] => {
  const names = localeValue(
    ['شنبه', 'یکشنبه', 'دوشنبه', 'سه‌شنبه', 'چهارشنبه', 'پنجشنبه', 'جمعه'],
    ['Saturday', 'Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday'],
  );
  const states: Partial<WeekStripDay>[] = [
    { done: true },
    { done: true, record: true },
    { workout: true, missed: true },
    {},
    { workout: true, upcoming: true },
    { workout: true, upcoming: true, structureSegments: structure },
    { record: true, workout: true, missed: true },
  ];
  return states.map((state, at) => ({
    key: `day ${at}`,
    weekday: names[at] ?? '',
    day: 9 + at,
    ...state,
  }));
};

export function CalendarGallery() {
  const theme = useXeltoTheme();
  const [selected, setSelected] = useState<string | undefined>('day 16');
  const [picking, setPicking] = useState(false);
  const [asking, setAsking] = useState(false);
  const [date, setDate] = useState('1403/05/02');
  const jalali = usesJalali();
  const nothing = () => undefined;
  const choose = (cell: { key?: string }) => setSelected(cell.key);
  const select = <Day extends { key?: string }>(day: Day) => ({
    ...day,
    selected: day.key === selected,
  });
  const navigation = {
    month: jalali ? (jalaliMonths[2] ?? '') : 'September',
    year: calendarDigits(jalali ? 1403 : 2024),
    rtl: localeValue(true, false),
    labels: monthLabels(),
    onPrevious: nothing,
    onNext: nothing,
    onToday: nothing,
    onOpen: () => setPicking(true),
    uploadAction: { label: monthLabels().upload, onPress: nothing },
  };
  const calendar = { locale: getLocale(), days: month.map(select), onDayPress: choose };
  const days = week().map((day, at) => ({ ...day, selected: at === 3 }));
  return (
    <>
      <Sample title="DSCalendarNavigation">
        <DSCalendarNavigation {...navigation} />
        <DSCalendarNavigation {...navigation} embedded uploadAction={undefined} />
        <View style={{ width: 280 }}>
          <DSCalendarNavigation {...navigation} />
        </View>
        <DSCalendarNavigation {...navigation} compact />
      </Sample>
      <Sample title="XeltoraCalendar">
        <XeltoraCalendar {...calendar} hideHeader />
        <XeltoraCalendar
          {...calendar}
          title="Training"
          subtitle="1403"
          legend={[
            { label: localeValue('دویدن', 'Run'), dot: 'run' },
            { label: localeValue('انجام‌شده', 'Done'), dot: 'done' },
            { label: localeValue('رکورد', 'Record'), dot: 'record' },
          ]}
          uploadConnected
          onUpload={nothing}
          onDatePickerPress={nothing}
          onDrawerHandlePress={nothing}
        />
        <XeltoraCalendarFa {...calendar} compact title="XeltoraCalendarFa" />
        <XeltoraCalendarEn {...calendar} compact title="XeltoraCalendarEn" />
      </Sample>
      <Sample title="CalendarDayStatusMarker" row>
        {statuses.map((status) => (
          <CalendarDayStatusMarker key={status} status={status} theme={theme} />
        ))}
        {statuses.map((status) => (
          <CalendarDayStatusMarker key={status} status={status} theme={theme} shape="square" />
        ))}
      </Sample>
      <Sample title="XeltoWeekStrip: minimal, embedded, raised">
        <XeltoWeekStrip minimal embedded hideWeekdays rtl days={days} />
        <XeltoWeekStrip minimal embedded squareMarkers rtl days={days} />
        <XeltoWeekStrip embedded rtl days={days} />
        <XeltoWeekStrip rtl days={days} weekLabel={localeValue('هفتهٔ ۱۲', 'Week 12')} />
      </Sample>
      <Sample title="MiniStructureBar">
        <MiniStructureBar segments={structure} />
        <MiniStructureBar segments={structure} isOnDark />
      </Sample>
      <Sample title="CalendarDateSheet">
        <DSButton variant="neutral" label="Jump to date" onPress={() => setAsking(true)} />
        <CalendarDateSheet
          visible={asking}
          value={date}
          onRequestClose={() => setAsking(false)}
          onConfirm={setDate}
        />
      </Sample>
      <Sample title="XeltoNeumorphicDatePicker">
        <DSButton variant="neutral" label={date} onPress={() => setPicking(true)} />
        <XeltoNeumorphicDatePicker
          visible={picking}
          value={date}
          onRequestClose={() => setPicking(false)}
          onConfirm={(chosen) => {
            setDate(chosen);
            setPicking(false);
          }}
        />
      </Sample>
    </>
  );
}
