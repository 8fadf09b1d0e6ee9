/*
 * Draws the line plots with computed data: a training year for PerformancePlot, and series from a
 * day to two years for RingDataPlot. The values come from sines and not from chance, so every run
 * yields the same shapes. Season keeps the series, the visible range and the cursor, and narrows
 * the plot through its domain while the series stay whole. Ring derives start, end and the longest
 * bridged gap from the points it gets. Edge cases have samples of their own: one value, a constant
 * line, and nothing.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { calendarDayTimestamp, DAY_MS } from '#/charts/render/kit/days';
import { RingDataPlot, type RingPlotPoint } from '#/charts/render/line/RingDataPlot';
import { PerformancePanel } from '#/charts/render/panel/PerformancePanel';
import { PerformanceRange } from '#/charts/render/panel/PerformanceRange';
import { PerformanceLegend } from '#/charts/render/performance/PerformanceLegend';
import { PerformancePlot } from '#/charts/render/performance/PerformancePlot';
import { PERFORMANCE, type PerformanceSeries } from '#/charts/render/performance/series';
import { useDrawingWidth } from '#/design/kit/drawing';
import { t } from '#/locale/translate';
import { Sample } from './Sample';

/**
 * Taken once when the module loads, so that all series share the same last day.
 */
const today = calendarDayTimestamp();
const WEEKS = 52;
/**
 * The index of the current week. Counting from 0, weeks 0 to 22 have actual values and weeks 23 to
 * 51 are just planned.
 */
const NOW = 22;
/**
 * Week 22 falls on today, week 0 lies 154 days before it and week 51 lies 203 days after.
 */
const weekAt = (at: number) => today + (at - NOW) * 7 * DAY_MS;
/**
 * Three weeks that build up and then a light one: week 3 has 260, while week 4 has 380 + 24 + 60 ·
 * sin 2, about 459.
 */
const plannedLoad = (at: number) => (at % 4 === 3 ? 260 : 380 + 6 * at + 60 * Math.sin(at / 2));
/**
 * The current week stands at 140 of some 452 planned, as it is still under way. Other weeks reach
 * 70 to 110 percent of the plan, and week 9 loses a further 200, which leaves about 142 of 375.
 */
const actualLoad = (at: number) =>
  at === NOW ? 140 : plannedLoad(at) * (0.9 + 0.2 * Math.sin(at * 2.1)) - (at === 9 ? 200 : 0);

/** A year of which not quite a half is over. */
function season(): PerformanceSeries[] {
  let fitness = 45;
  const weeks = Array.from({ length: WEEKS }, (_, at) => at);
  // The assignment inside map carries fitness from week to week, so the weeks must be visited in
  // order. Each step moves it a fifth of the way towards that week's daily average: 380 / 7 is
  // 54.3, so the first takes 45 to about 46.9.
  const ctl = weeks.map((at) => (fitness += (plannedLoad(at) / 7 - fitness) / 5));
  const past = weeks.slice(0, NOW + 1);
  return [
    {
      key: 'planned',
      label: t('performance.plannedTss'),
      color: PERFORMANCE.planned,
      points: weeks.map((at) => ({ x: weekAt(at), y: plannedLoad(at) })),
      right: true,
      bars: true,
      outline: true,
    },
    {
      key: 'actual',
      label: t('performance.actualTss'),
      color: PERFORMANCE.short,
      points: past.map((at) => ({
        x: weekAt(at),
        y: actualLoad(at),
        source: { incomplete: at === NOW },
      })),
      right: true,
      bars: true,
    },
    {
      key: 'plannedCtl',
      label: t('performance.plannedCtl'),
      color: PERFORMANCE.planned,
      points: weeks.map((at) => ({ x: weekAt(at), y: ctl[at] ?? null })),
      dashed: true,
    },
    {
      key: 'actualCtl',
      label: t('performance.actualCtl'),
      color: PERFORMANCE.ctl,
      // Two weeks without a value.
      points: past.map((at) => ({
        x: weekAt(at),
        y: at === 12 || at === 13 ? null : (ctl[at] ?? 0) - 3 + 2 * Math.sin(at),
      })),
    },
  ];
}

/**
 * The first value has to equal WEEKS, since Season recognises the whole year by that comparison.
 */
const ranges = [
  { value: WEEKS, label: '52' },
  { value: 13, label: '13' },
  { value: 4, label: '4' },
];

function Season() {
  // season is passed and not called, so React runs it on the first render alone and the series
  // keep their identity while the cursor moves.
  const [series] = useState(season);
  const [weeks, setWeeks] = useState(WEEKS);
  const [cursor, setCursor] = useState<number | null>(null);
  // A shorter range is laid around the current week: 13 gives weeks 16 to 28, and 4 gives weeks 20
  // to 23. The whole year starts at 0, because centring it would begin at -4.
  const first = weeks === WEEKS ? 0 : NOW - Math.floor(weeks / 2);
  return (
    <PerformancePanel
      title={t('performance.annualTitle')}
      subtitle={t('performance.annualSubtitle')}
      compactActions
      actions={<PerformanceRange items={ranges} value={weeks} onChange={setWeeks} />}
    >
      <PerformancePlot
        series={series}
        cursor={cursor}
        today={today}
        onCursor={setCursor}
        domain={[weekAt(first), weekAt(first + weeks - 1)]}
        height={260}
        unit="CTL"
        rightUnit="TSS"
        rightTssAxis
      />
      <PerformanceLegend series={series} />
    </PerformancePanel>
  );
}

/**
 * Counts back from today, so the last point falls on today whatever the count: three points a day
 * apart lie at two days ago, yesterday and today. They come out in ascending time, on which Ring
 * relies for its start and end.
 */
const points = (count: number, step: number, read: (at: number) => Omit<RingPlotPoint, 'time'>) =>
  Array.from({ length: count }, (_, at) => ({
    time: today - (count - 1 - at) * step,
    ...read(at),
  }));

const MINUTE = 60_000;
/**
 * A day in quarter hours, with peaks of 60 added at positions 5, 42 and 79; the first comes to
 * 120. The filter removes positions 50 to 58, which leaves 150 minutes between neighbours, more
 * than the 60 that Ring allows.
 */
const pulse = points(96, 15 * MINUTE, (at) => ({
  value: Math.round(58 + 18 * Math.sin(at / 15) ** 2 + (at % 37 === 5 ? 60 : 6 * Math.sin(at))),
})).filter((_, at) => at < 50 || at > 58);
const steps = points(30, DAY_MS, (at) => ({ value: 9400 + 3917.3 * Math.sin(at * 1.7) }));
/**
 * Seven equal values, so the lowest and highest coincide and the vertical range is zero.
 */
const oxygen = points(7, DAY_MS, () => ({ value: 97 }));
/**
 * Two years of daily ranges. The upper value is null at positions 7, 47, 87 and so on, where the
 * point has a value but no range.
 */
const variability = points(730, DAY_MS, (at) => ({
  value: 42 + 8 * Math.sin(at / 30) + 5 * Math.sin(at * 1.9),
  high: at % 40 === 7 ? null : 66 + 9 * Math.sin(at / 30) + 6 * Math.sin(at * 1.3),
}));

interface RingProps {
  points: readonly RingPlotPoint[];
  unit: string;
  daily?: boolean;
}

/**
 * Without points the plot still gets a valid span, from the day before today until today. Daily
 * data may lie up to 1.5 days apart, so neighbouring days fit but a skipped day, which makes 2,
 * exceeds the limit. With a single point start and end are the same moment.
 */
function Ring({ points: shown, unit, daily = false }: RingProps) {
  const [width, onLayout] = useDrawingWidth(280);
  return (
    <View onLayout={onLayout}>
      <RingDataPlot
        points={shown}
        width={width}
        start={shown[0]?.time ?? today - DAY_MS}
        end={shown.at(-1)?.time ?? today}
        maxGap={daily ? 1.5 * DAY_MS : 60 * MINUTE}
        dateOnly={daily}
        color="#DF2063"
        gradientColor="#FF8A4A"
        formatValue={(value) => `${Math.round(value)} ${unit}`}
      />
    </View>
  );
}

/** The plots that other subjects draw their lines with. */
export const LinesGallery = () => (
  <>
    <Sample title="PerformancePanel, PerformanceRange, PerformancePlot, PerformanceLegend">
      <Season />
    </Sample>
    <Sample title="PerformancePlot: one week, narrow; nothing" row>
      <View style={styles.narrow}>
        <PerformancePlot
          series={season().map((each) => ({ ...each, points: each.points.slice(0, 1) }))}
          domain={[weekAt(0), weekAt(1)]}
          cursor={null}
          onCursor={() => undefined}
        />
      </View>
      <View style={styles.narrow}>
        <PerformancePlot
          series={[]}
          domain={[weekAt(0), weekAt(1)]}
          cursor={null}
          onCursor={() => undefined}
        />
      </View>
    </Sample>
    <Sample title="RingDataPlot: a day with a gap">
      <Ring points={pulse} unit="bpm" />
    </Sample>
    <Sample title="Ranges over two years">
      <Ring points={variability} unit="ms" daily />
    </Sample>
    <Sample title="Steps of a month">
      <Ring points={steps} unit="" daily />
    </Sample>
    <Sample title="A steady week; one value, narrow; nothing">
      <Ring points={oxygen} unit="%" daily />
      <View style={styles.narrow}>
        <Ring points={oxygen.slice(-1)} unit="%" daily />
      </View>
      <Ring points={[]} unit="%" />
    </Sample>
  </>
);

const styles = StyleSheet.create({ narrow: { width: 270 } });
