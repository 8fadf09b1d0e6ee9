/*
 * Shows the larger ready-made pieces of the design system: day lists, readiness widgets, chart
 * cards and calendars. They are fed with made-up data, of which the parts that need no language
 * are built once at module level. Whatever depends on the locale is made during render through
 * localeValue. Common props are gathered in objects and spread into variants of a component, so
 * that the variants differ just in what is written beside the spread.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { MiniStructureBar } from '#/design/calendar/MiniStructureBar';
import { XeltoCalendar } from '#/design/calendar/XeltoCalendar';
import { XeltoCalendarRTL } from '#/design/calendar/XeltoCalendarRTL';
import { DSChartLibCard } from '#/design/kit/DSChartLibCard';
import { DSChartManagerRow } from '#/design/kit/DSChartManagerRow';
import { DSChartThumb } from '#/design/kit/DSChartThumb';
import {
  XeltoReadinessGauge,
  XeltoReadinessSpectrum,
  XeltoReadinessTriptych,
} from '#/design/kit/readinessLayouts';
import { XeltoDayWorkoutList, XeltoDayWorkoutListRtl } from '#/design/kit/XeltoDayWorkoutList';
import { XeltoReadinessWidgetEn, XeltoReadinessWidgetFa } from '#/design/kit/XeltoReadinessWidget';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { jalaliMonths } from '#/locale/jalali';
import { localeValue } from '#/locale/translate';
import { Sample } from './Sample';

/**
 * A thumbnail is drawn for each of these names, which also serve as React keys and so must not
 * repeat.
 */
const chartTypes = [
  'pmc_report',
  'fitness_summery_chart',
  'fitness_summery_report',
  'periodic_chart',
  'power_profile',
  'nutrition_chart',
  'time_in_zone',
  'other',
];

/**
 * A sample structure of six segments, whose ratios add up to 13. Segments at odd positions are 9
 * high and the rest 4: the second has ratio 1 and height 9. Both the workout preview and the
 * calendar days use it.
 */
const bars = [3, 1, 2, 1, 2, 4].map((ratio, at) => ({
  ratio,
  height: at % 2 ? 9 : 4,
  color: '#EA4782',
}));

/**
 * Five weeks of seven cells, of which the first two and the last two are blank and muted. Cell 2
 * is day 1 and cell 32 is day 31, so the selected cell 16 is day 15 and today, cell 12, is day 11.
 * Every third day has workouts, in a number that varies: cell 3 keeps just 'missed', cell 12 has
 * all four. Cells 5, 12, 19 and 26 carry a structure bar, which makes cell 12 the fullest.
 */
const days = Array.from({ length: 35 }, (_, at) => ({
  key: `day ${at}`,
  day: at < 2 || at > 32 ? ('' as const) : at - 1,
  muted: at < 2 || at > 32,
  selected: at === 16,
  today: at === 12,
  workouts: at % 3 || at < 2 || at > 32 ? [] : ['planned', 'done', 'bike', 'missed'].slice(at % 4),
  structureSegments: at % 7 === 5 && at < 32 ? bars : undefined,
}));

export function KitGallery() {
  const theme = useXeltoTheme();
  // Switches the first library card between added and not added. The second card has isAdded
  // fixed, so it shows the added state throughout.
  const [added, setAdded] = useState(false);
  // What the large right-to-left calendar displays; it reports a new month and year together, and
  // both are stored. The month is an index: the compact calendar below gets the last one,
  // jalaliMonths.length - 1.
  const [shown, setShown] = useState({ month: 2, year: 1403 });
  const nothing = () => undefined;
  const figures = { readiness: 72, fatigue: 34, recovery: 81, form: 12 };
  // The readiness layouts take the figures as one object with a direction, whereas the widgets
  // take the same figures as separate props.
  const layout = { values: figures, rtl: localeValue(true, false) };
  // Three workouts, each with less than the one before: the first has every field, the second no
  // icon, preview or done flag, and the third just a title. The left-to-right list gets slice(1,
  // 2), which is the second alone.
  const workouts = [
    {
      id: '1',
      sport: 'Cycling',
      title: localeValue('دوچرخه‌سواری طولانی در کوهستان با 3 تکرار 12 دقیقه‌ای', 'Long ride'),
      metrics: ['2:15:00', localeValue('86 بار تمرین', '86 TSS'), '54.20 km'],
      done: true,
      icon: <Icon name="mci/bike" color={theme.accentText} />,
      structurePreview: <MiniStructureBar segments={bars} />,
    },
    { id: '2', sport: 'Running', title: localeValue('دوی آرام', 'Easy run'), metrics: ['45:00'] },
    { id: '3', title: localeValue('بدون ورزش', 'No sport') },
  ];
  const chart = {
    name: localeValue('بار تمرین', 'Training load'),
    description: localeValue('فرم، خستگی و آمادگی هر روز', 'Form, fatigue and fitness'),
    chartType: 'pmc_report',
    color: '#29D4C6',
  };
  // Extends the props of the manager row, so both show the same chart. The second card writes
  // chartType after the spread and thus replaces 'pmc_report'.
  const library = {
    ...chart,
    category: localeValue('عملکرد', 'Performance'),
    categoryColor: '#F5B740',
    onAdd: () => setAdded(true),
    onRemove: () => setAdded(false),
  };
  // One set of days for all four calendars, so that differences between them come from the
  // component or its size and not from the data.
  const calendar = {
    days,
    onDayPress: nothing,
    legend: [
      { label: localeValue('دوچرخه', 'Bike'), dot: 'bike' },
      { label: localeValue('دیگر', 'Other'), dot: 'run' },
    ],
  };
  return (
    <>
      <Sample title="XeltoDayWorkoutListRtl, XeltoDayWorkoutList">
        <XeltoDayWorkoutListRtl items={workouts} />
        <XeltoDayWorkoutList items={workouts.slice(1, 2)} />
      </Sample>
      <Sample title="XeltoReadinessWidgetFa, XeltoReadinessWidgetEn">
        <XeltoReadinessWidgetFa {...figures} compact onMetricPress={nothing} />
        <XeltoReadinessWidgetFa {...figures} />
        <XeltoReadinessWidgetEn {...figures} compact />
      </Sample>
      <Sample title="XeltoReadinessTriptych, XeltoReadinessGauge, XeltoReadinessSpectrum">
        <XeltoReadinessTriptych
          {...layout}
          dateLabel="12"
          status={{ label: 'Prime', tone: 'prime' }}
        />
        <XeltoReadinessGauge {...layout} compact />
        <XeltoReadinessSpectrum {...layout} status={{ label: 'Build', tone: 'build' }} />
        <XeltoReadinessSpectrum {...layout} compact />
      </Sample>
      <Sample title="DSChartThumb" row>
        {chartTypes.map((type) => (
          <DSChartThumb key={type} chartType={type} color="#29D4C6" width={80} height={40} />
        ))}
      </Sample>
      <Sample title="DSChartManagerRow">
        <DSChartManagerRow
          {...chart}
          drag={nothing}
          isDragging={false}
          onConfigure={nothing}
          onDelete={nothing}
        />
      </Sample>
      <Sample title="DSChartLibCard">
        <View style={styles.grid}>
          <View style={styles.cell}>
            <DSChartLibCard {...library} isAdded={added} />
          </View>
          <View style={styles.cell}>
            <DSChartLibCard {...library} chartType="periodic_chart" isAdded />
          </View>
        </View>
      </Sample>
      <Sample title="XeltoCalendar, XeltoCalendarRTL">
        <XeltoCalendar {...calendar} title="May 2024" subtitle="Week 19" />
        <XeltoCalendar {...calendar} compact title="May 2024" />
        <XeltoCalendarRTL
          {...calendar}
          jalaliMonth={shown.month}
          jalaliYear={shown.year}
          onDateChange={(month, year) => setShown({ month, year })}
          onUpload={nothing}
          uploadConnected
        />
        <XeltoCalendarRTL
          {...calendar}
          compact
          jalaliMonth={jalaliMonths.length - 1}
          jalaliYear={1403}
        />
      </Sample>
    </>
  );
}

/**
 * Equal flex gives both cards the same width, half of what is left after the gap of 12.
 */
const styles = StyleSheet.create({
  grid: { flexDirection: 'row', gap: 12 },
  cell: { flex: 1 },
});
