/*
 * Draws sleep by stage, as a timeline for a single night or as stacked columns for several, with a
 * legend of the time spent in each stage. Both drawings return their paths in the order of
 * `SLEEP_STAGES`, and colours and legend entries are matched to them by that index. Changing the
 * order or adding a stage therefore means changing the colours and the row positions too.
 */
import { StyleSheet, View } from 'react-native';
import { ChartFrame, GridRows } from '#/charts/render/kit/ChartFrame';
import { barsPath, Marks, stackPaths } from '#/charts/render/kit/marks';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { RING_DAY, RING_MINUTE } from '#/devices/protocols/ring/clock';
import type { SleepStage } from '#/devices/protocols/ring/sleep';
import type { RingNight } from '#/devices/protocols/ring/trends';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import { hoursAndMinutes } from '../checkin/checkinModel';
import { AxisLine } from './AxisLine';
import { timeLabel } from './analyticsWindow';

/** From the top of the chart to its bottom. */
const SLEEP_STAGES = ['awake', 'rem', 'light', 'deep'] as const satisfies readonly SleepStage[];

/**
 * The fixed pixel positions below are laid out for this height: the lowest timeline row ends at
 * 182 and the columns stand on 184.
 */
const HEIGHT = 200;
const MARGIN = 8;

/** The minutes of a stage in a night. */
export const stageMinutes = ({ stages }: RingNight, wanted: SleepStage): number =>
  stages.reduce(
    (sum, { stage, start, end }) => sum + (stage === wanted ? (end - start) / RING_MINUTE : 0),
    0,
  );

interface SleepStagesProps {
  /** In order; one where `byDay` is set. */
  nights: readonly RingNight[];
  /**
   * The full width of the chart, with the margins on both sides included.
   */
  width: number;
  byDay: boolean;
  /** The first and the last day. */
  start: number;
  /**
   * A midnight like `start`, and itself part of the period: a week spans six days between the two,
   * which is why a day is added when slots are counted.
   */
  end: number;
}

/** One bar for each stretch of a night, in the row of its stage. */
function nightPaths({ stages, start, end }: RingNight, inner: number): string[] {
  // Pixels for each unit of time. With 300 pixels for a night of 450 minutes, a stretch of 30
  // minutes is 20 wide. The lower bound of 1 avoids a division by zero for a night without length.
  const scale = inner / Math.max(1, end - start);
  // The rows run from 18 to 38, 66 to 86, 114 to 134 and 162 to 182, centred on the grid lines
  // that the component draws for one night. A short stretch still gets one pixel, or it would
  // vanish.
  return SLEEP_STAGES.map((name, row) =>
    barsPath(
      stages
        .filter(({ stage }) => stage === name)
        .map((each) => ({
          x: MARGIN + (each.start - start) * scale,
          width: Math.max(1, (each.end - each.start) * scale),
          top: 18 + 48 * row,
          bottom: 38 + 48 * row,
        })),
      [3, 3],
    ),
  );
}

/** A column for each night, with the deepest sleep at its bottom. */
function nightsPaths({ nights, width, start, end }: SleepStagesProps, inner: number): string[] {
  // A column takes 65% of its day's slot, within 3 to 18 pixels. At 300 pixels, 30 days give 10 ×
  // 0.65 = 6.5, while a week would give about 28 and is held at 18.
  const column = clamp((inner / ((end - start) / RING_DAY + 1)) * 0.65, 3, 18);
  // The longest night sets the scale for all columns. The 1 keeps the division below valid when
  // there are no nights.
  const longest = Math.max(1, ...nights.map((night) => (night.end - night.start) / RING_MINUTE));
  const columns = nights.map((night) => {
    // Places the night by its date, not by its index, so days without sleep leave a gap. A column
    // at either edge is then pushed inside the chart.
    const middle = MARGIN + ((night.date - start) / Math.max(1, end - start)) * inner;
    return {
      x: clamp(middle - column / 2, 0, width - column),
      width: column,
      values: SLEEP_STAGES.toReversed().map((stage) => stageMinutes(night, stage)),
    };
  });
  // The values go in with deep sleep first, so the paths come out in that order and are reversed
  // to match the colours. The longest night has 168 pixels above the base line at 184: if it
  // lasted 480 minutes, a stage of 240 is 84 high.
  return stackPaths(columns, (minutes) => (minutes / longest) * 168, 184, 3).reverse();
}

/** How long the wearer lay in each stage of sleep, and in one night also when. */
export function SleepStages(props: SleepStagesProps) {
  const { nights, width, byDay } = props;
  const theme = useXeltoTheme();
  // One colour for each entry of `SLEEP_STAGES`, in the same order.
  const colours = [theme.textSubtle, '#8958C8', '#418BCC', '#294DA6'];
  const inner = width - 2 * MARGIN;
  const [night] = nights;
  // Without a night the day view has no paths, and the frame is drawn with its grid alone.
  const paths = byDay ? night && nightPaths(night, inner) : nightsPaths(props, inner);
  const rows = (byDay ? [28, 76, 124, 172] : [16, 100, 184]).map((y) => ({ y }));
  return (
    <View testID="sleep-stages">
      <ChartFrame width={width} height={HEIGHT}>
        <GridRows
          plot={{ left: MARGIN, right: width - MARGIN, top: 0, bottom: HEIGHT }}
          rows={rows}
          color={theme.hairline}
          dash=""
        />
        {paths?.map((path, at) => (
          <Marks key={SLEEP_STAGES[at]} path={path} fill={colours[at] ?? ''} />
        ))}
      </ChartFrame>
      {byDay && night && <AxisLine labels={[timeLabel(night.start), timeLabel(night.end)]} />}
      <Row accessibilityLabel={t('ringHistory.stages')} style={styles.legend}>
        {SLEEP_STAGES.map((stage, at) => {
          // Added up over all nights shown, so for a week this is a total and not an average. A
          // stage that adds up to zero shows the missing sign instead of a time.
          const minutes = nights.reduce((sum, each) => sum + stageMinutes(each, stage), 0);
          return (
            <Row key={stage} style={styles.stage}>
              <View style={[styles.dot, { backgroundColor: colours[at] }]} />
              <DataText kind="mediumLoose" tone="muted">
                {t(`ringHistory.${stage}`)}
              </DataText>
              <DataText kind="mediumLoose" bold>
                {minutes === 0 ? MISSING : hoursAndMinutes(minutes)}
              </DataText>
            </Row>
          );
        })}
      </Row>
    </View>
  );
}

const styles = StyleSheet.create({
  legend: { flexWrap: 'wrap', columnGap: 16, rowGap: 6, paddingTop: 10 },
  stage: { gap: 6 },
  dot: { width: 9, height: 9, borderRadius: 5 },
});
