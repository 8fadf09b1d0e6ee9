/*
 * Puts a periodic chart together: it picks the series, leaves out the hidden ones and derives
 * axes, ticks, plot and time window from the rest. The drawing and the touch layer get the same
 * plot, ends and window, so a finger and a mark agree on where a time lies. The chips below change
 * the set of hidden labels, and everything derived from it follows on the next render. Selection
 * is left to the touch layer.
 */
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDrawingWidth } from '#/design/kit/drawing';
import { type Range, rangeOf } from '#/design/kit/plot';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { toggledSet } from '#/platform/toggledSet';
import { useCardChoice } from '../card/cardChoices';
import { ChartFrame } from '../kit/ChartFrame';
import { useTimeWindow } from '../kit/useTimeWindow';
import type { PeriodicSeries } from '../load/points';
import type { PeriodicData } from '../load/report';
import { buildPeriodicLines } from '../load/series';
import { mergePmcSettings, type PartialPmcSettings } from '../load/settings';
import { useSeenColor } from '../palette';
import { periodicAxes, samplesOf, shortNumber, sideTicks } from './axes';
import { PeriodicDrawing } from './PeriodicDrawing';
import { PeriodicTouch } from './PeriodicTouch';
import { SeriesChips } from './SeriesChips';

interface ChartPeriodicProps {
  series?: readonly PeriodicSeries[];
  /** What the series are made of where none are given. */
  data?: PeriodicData;
  settings?: PartialPmcSettings;
  height?: number;
  /** The values at the right are training loads, whatever the series. */
  tssAxis?: boolean;
  /** Gets the first and the last day of what was tapped. */
  onDatePress?: (start: string, end: string) => void;
  /** Told which times are seen, also at first. */
  onVisibleRangeChange?: (range: { start: number; end: number }) => void;
}

/** Lines, dots and bars over time, which fingers select, enlarge and move. */
export function ChartPeriodic(props: ChartPeriodicProps) {
  // The labels of the series are in the language.
  return <PeriodicChart key={useLocale().locale} {...props} />;
}

/**
 * The shortest window is the whole time divided by this: 100 days can be enlarged until 5 fill the
 * plot.
 */
const MOST_ZOOM = 20;

/** Beside the plot, so that the outer bars and dots are drawn whole. */
const EDGE = 10;

/**
 * Room for the longest label at 6 a character: "700" takes 32, and a side without ticks still
 * keeps 20.
 */
const sideRoom = (ticks: readonly number[]): number =>
  14 + 6 * Math.max(1, ...ticks.map((tick) => shortNumber(tick).length));

function PeriodicChart({
  series: given,
  data,
  settings,
  height = 240,
  tssAxis = false,
  onDatePress,
  onVisibleRangeChange,
}: ChartPeriodicProps) {
  const merged = mergePmcSettings(settings);
  const seen = useSeenColor();
  // Bars keep their own colour; the other kinds pass theirs through `seen`.
  const series = (given ?? buildPeriodicLines(data, merged)).map((each) => ({
    ...each,
    color: each.kind === 'bar' ? each.color : seen(each.color),
  }));
  // Holds labels rather than keys, so series that share a label are hidden together.
  const [hidden, setHidden] = useCardChoice<ReadonlySet<string>>('hidden', new Set());
  const [width, onLayout] = useDrawingWidth(330);

  const visible = series.filter(({ label }) => !hidden.has(label));
  // Measured from the shown series alone, so hiding a large one lets the others fill the height.
  const axes = periodicAxes(visible, tssAxis);
  const [top, bottom] = [24, height - 40];
  // The ticks need only the height of the plot, and must be known before its sides: their labels
  // decide how much width is left.
  const ticks = sideTicks(axes, bottom - top);
  const plot = { left: sideRoom(ticks.left), right: width - sideRoom(ticks.right), top, bottom };
  const ends: Range = [plot.left + EDGE, plot.right - EDGE];
  // Only shown series give times to select, while the touch layer still reads values from the
  // hidden ones too.
  const samples = samplesOf(visible);
  const [first, last] = rangeOf(samples.map(({ time }) => time));
  // At least 1 ms long, so that a single sample doesn't make a range of no length.
  const whole: Range = [first, Math.max(first + 1, last)];
  const window = useTimeWindow({
    whole,
    left: ends[0],
    right: ends[1],
    shortest: (whole[1] - whole[0]) / MOST_ZOOM,
  });
  const { start, end } = window;

  // An effect event sees the latest callback without being a dependency, so a new function from
  // the parent doesn't cause another report.
  const report = useEffectEvent(() => onVisibleRangeChange?.({ start, end }));
  // biome-ignore lint/correctness/useExhaustiveDependencies: told of each new range
  useEffect(report, [start, end]);

  // Stands after the hooks, which must run in the same order on each render. It asks for `series`
  // and not `visible`: with everything hidden the chips must stay, or nothing could be shown
  // again.
  if (series.length === 0) return <NoSeries height={height} />;
  const toggleSeries = (label: string) => setHidden(toggledSet(hidden, label));
  return (
    <View style={styles.chart}>
      <ChartFrame
        width={width}
        height={height}
        onLayout={onLayout}
        over={
          <PeriodicTouch
            series={series}
            samples={samples}
            plot={plot}
            ends={ends}
            window={window}
            onDatePress={onDatePress}
          />
        }
      >
        <PeriodicDrawing
          series={visible}
          axes={axes}
          ticks={ticks}
          plot={plot}
          ends={ends}
          seen={[start, end]}
          formFill={merged.pmc.show_form_TSB_fill && merged.pmc.show_form_TSB}
        />
      </ChartFrame>
      <SeriesChips series={series} hidden={hidden} onToggle={toggleSeries} />
    </View>
  );
}

/**
 * As high as the drawing would be, though without the chips below it.
 */
function NoSeries({ height }: { height: number }) {
  const { textSubtle } = useXeltoTheme();
  return (
    <View style={[styles.empty, { height }]}>
      <ChartText style={[styles.emptyText, { color: textSubtle }]}>
        {t('native.ne2b5de94f265')}
      </ChartText>
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { alignSelf: 'stretch', gap: 4 },
  empty: { alignItems: 'center', justifyContent: 'center', padding: 16 },
  emptyText: { fontSize: 12, textAlign: 'center' },
});
