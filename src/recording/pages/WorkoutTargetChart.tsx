/*
 * Draws the workout page from the plan and the recording state: the strip of steps, the times, the
 * live value against its target, a chart of the step and the averages. The index in the state
 * picks the step, and the step decides the metric that the live figure and the chart show. Before
 * the first progress the index is 0, and past the last step there is no step, so the parts below
 * have to cope with its absence. The measured width is shared by strip and chart. Text goes
 * through two small helpers, digits and unit, which carry the user's preferences down.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Line, Polyline, Rect } from 'react-native-svg';
import { Row } from '#/design/Row';
import { DataSvgText } from '#/design/text/DataSvgText';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { decimals, formatTime, recorderDigits, recorderUnit } from '../display/format';
import { LiveMetricIcon } from '../display/LiveMetricIcon';
import { useRecorderTheme } from '../display/recorderTheme';
import { fieldLabel, type RecorderPreferences } from '../preferences/preferences';
import type { RecordingState, TargetMetric, WorkoutPlan, WorkoutPlanStep } from '../types';
import { StepStrip } from './StepStrip';
import { CHART_HEIGHT, chartEdges, targetChart, valueLabel } from './targetChart';

export interface WorkoutTargetChartProps {
  plan: WorkoutPlan;
  state: RecordingState;
  preferences: RecorderPreferences;
  /**
   * Left out, it is judged from the last sample, so an explicit false is not the same as no value.
   */
  hrConnected?: boolean;
  motionActive?: boolean;
}

/**
 * For the live value and the averages, which are shown in these units whatever the step says. The
 * target and the chart heading use the step's own unit.
 */
const units: Record<TargetMetric, string> = { power: 'W', hr: 'bpm', speed: 'km/h' };

/** What is left of a step, in its own measure. */
function remainingText(
  step: WorkoutPlanStep | undefined,
  { sport }: WorkoutPlan,
  state: RecordingState,
): string {
  // No step at this index: the plan is done, or it has no steps.
  if (!step) return MISSING;
  // Before there is any progress the whole length of the step is left. The test is for null or
  // undefined, so a remainder of 0 stays 0 and doesn't jump back to the full length.
  const left = state.workout?.remaining ?? step.duration ?? step.distance;
  // Duration wins over distance. With 300 s planned and 120 left, 120 is formatted as a time; a
  // step by distance with 400 left says 400 m. A step with neither is open.
  if (step.duration !== null) return formatTime(left ?? 0);
  if (step.distance === null) return t('recorder.open');
  // By heart rate alone nothing measures the way: the athlete ends such a step.
  return sport === 'heartRate'
    ? `${t('recorder.open')} · ${Math.round(step.distance)} m`
    : `${Math.round(left ?? 0)} m`;
}

/** Where the planned workout stands: its steps, the live value against the target, the averages. */
export function WorkoutTargetChart({
  plan,
  state,
  preferences,
  hrConnected,
  motionActive = false,
}: WorkoutTargetChartProps) {
  const theme = useRecorderTheme();
  // Stands in until the first layout. Later widths are held at 100 or more, so that the chart and
  // the strip have something to divide.
  const [width, setWidth] = useState(280);
  // The comparison is made first, then the fallback: a given hrConnected decides alone, and
  // otherwise a heart rate in the last sample counts as a connected strap.
  const hasStrap = hrConnected ?? state.lastSample.hr !== null;
  const index = state.workout?.index ?? 0;
  // Undefined once the index has passed the last step; the badge then says that the workout is
  // complete.
  const step = plan.steps[index];
  // An open step names no metric. The live figure then falls back to heart rate in a plan by heart
  // rate, and to power in the others.
  const metric = step?.metric ?? (plan.sport === 'heartRate' ? 'hr' : 'power');
  const digits = (value: string | number) => recorderDigits(value, preferences.numberLanguage);
  const unit = (code: string) => recorderUnit(code, preferences.unitLanguage);
  const label = t(`recorder.current.${metric}`);
  const total = plan.steps.length;
  // The right half normally shows the heart rate. When the target is itself a heart rate, the left
  // half has it already, so the right one shows the time in the block: with 930 s elapsed and a
  // lap begun at 600 s that is 330 s. This relies on a new lap beginning with the step. The live
  // chart is drawn just for steps with a metric, as an open one has no target to draw.
  return (
    <View
      style={styles.page}
      onLayout={({ nativeEvent: { layout } }) => setWidth(Math.max(100, layout.width))}
    >
      <DataText numberOfLines={2} style={[styles.title, { color: theme.text }]}>
        {plan.title}
      </DataText>
      <StepStrip
        steps={plan.steps}
        current={index}
        started={state.status !== 'idle'}
        width={width}
        preferences={preferences}
      />
      <Row style={styles.times}>
        <TimeFigure
          label={t('recorder.remaining')}
          value={digits(remainingText(step, plan, state))}
        />
        <View style={[styles.badge, { backgroundColor: theme.accentSoft }]}>
          <DataText numberOfLines={1} style={[styles.badgeText, { color: theme.accentText }]}>
            {step
              ? t('recorder.block', { number: digits(index + 1), total: digits(total) })
              : t('recorder.complete')}
          </DataText>
        </View>
        <TimeFigure label={t('recorder.elapsed')} value={digits(formatTime(state.elapsedTime))} />
      </Row>
      <View style={[styles.instrument, { backgroundColor: theme.instrument }]}>
        <Half
          icon={metric === 'speed' ? undefined : metric}
          moving={motionActive && state.lastSample[metric] !== null}
          label={`${label} · ${unit(units[metric])}`}
          value={digits(valueLabel(state.lastSample[metric], { metric }))}
          note={
            step?.metric
              ? `${t('recorder.target')} · ${digits(`${valueLabel(step.low, step)}–${valueLabel(step.high, step)}`)} ${unit(step.unit)}`
              : t('recorder.openTarget')
          }
        />
        <View style={[styles.rule, { backgroundColor: theme.instrumentMuted }]} />
        <Half
          icon={metric === 'hr' ? undefined : 'hr'}
          moving={motionActive && state.lastSample.hr !== null}
          label={metric === 'hr' ? t('recorder.blockTime') : `${fieldLabel('hr')} · ${unit('bpm')}`}
          value={digits(
            metric === 'hr'
              ? formatTime(state.elapsedTime - state.lapStartTime)
              : decimals(state.lastSample.hr),
          )}
          note={t(hasStrap ? 'recorder.hrConnected' : 'recorder.hrWaiting')}
          good={hasStrap}
        />
      </View>
      {step?.metric && (
        <LiveChart
          heading={`${t('recorder.liveChart')} · ${label} · ${unit(step.unit)}`}
          step={step}
          index={index}
          state={state}
          width={width}
          digits={digits}
        />
      )}
      <BlockAverages plan={plan} state={state} digits={digits} unit={unit} />
    </View>
  );
}

/**
 * A caption over a time, used on both sides of the badge. The two have equal shares of what the
 * badge leaves, and a long value shrinks instead of pushing the badge aside.
 */
function TimeFigure({ label, value }: { label: string; value: string }) {
  const theme = useRecorderTheme();
  return (
    <View style={styles.time}>
      <DataText numberOfLines={1} style={[styles.small, { color: theme.textSubtle }]}>
        {label}
      </DataText>
      <DataText
        numberOfLines={1}
        adjustsFontSizeToFit
        style={[styles.timeValue, { color: theme.text }]}
      >
        {value}
      </DataText>
    </View>
  );
}

interface HalfProps {
  /**
   * Undefined for speed and for the block time, which have no icon.
   */
  icon: 'hr' | 'power' | undefined;
  /**
   * The icon moves only while there is a value behind it.
   */
  moving: boolean;
  label: string;
  value: string;
  note: string;
  /**
   * Puts the note in the accent colour, as for a connected strap.
   */
  good?: boolean;
}

/**
 * One side of the dark instrument: caption, live value and note. All three are fitted to a single
 * line, so both sides keep the same height while the values change.
 */
function Half({ icon, moving, label, value, note, good = false }: HalfProps) {
  const theme = useRecorderTheme();
  const quiet = { color: theme.instrumentMuted };
  return (
    <View style={styles.half}>
      <Row style={styles.caption}>
        {icon && (
          <LiveMetricIcon
            metric={icon}
            active={moving}
            color={icon === 'hr' ? theme.heartRateIcon : theme.accent}
            size={18}
          />
        )}
        <DataText
          numberOfLines={1}
          adjustsFontSizeToFit
          style={[styles.small, styles.captionText, quiet]}
        >
          {label}
        </DataText>
      </Row>
      <DataText
        numberOfLines={1}
        adjustsFontSizeToFit
        style={[styles.live, { color: theme.instrumentText }]}
      >
        {value}
      </DataText>
      <DataText
        numberOfLines={1}
        adjustsFontSizeToFit
        style={[styles.small, styles.centred, good ? { color: theme.accent } : quiet]}
      >
        {note}
      </DataText>
    </View>
  );
}

interface LiveChartProps {
  heading: string;
  /**
   * Expected to have a metric; the page leaves the chart out for open steps.
   */
  step: WorkoutPlanStep;
  index: number;
  state: RecordingState;
  /**
   * The width of the page, and the unit in which the chart's coordinates are reckoned. The drawing
   * on the screen is a little narrower.
   */
  width: number;
  digits: (value: string | number) => string;
}

/**
 * Draws the target band, its edges and the measured lines for the step in progress. The geometry
 * comes ready from targetChart, and this component adds colours, labels and the scale of time.
 */
function LiveChart({ heading, step, index, state, width, digits }: LiveChartProps) {
  const theme = useRecorderTheme();
  // Has to get the same width as the viewBox below, or the lines and the labels would no longer
  // agree.
  const chart = targetChart(step, index, state, width);
  const { left, labels } = chartEdges;
  // The room to the right of the plot is kept for the values of the target edges.
  const right = width - labels;
  // For the two ends of the time axis, in whole seconds.
  const seconds = (at: number) => `${digits(Math.round(at))} s`;
  // The drawing is made in page coordinates and then stretched into its frame, with width and
  // height scaled apart. A page of 360 is drawn 338 wide, about 0.94 of its size, so text and
  // circles are squeezed a little too. The measured values may come as several lines, each keyed
  // by the x of its first point. The axis spans 120 s: from 60 it runs to 180. The frame stays
  // when there are no values yet, with a waiting text under it.
  return (
    <View style={[styles.chart, { backgroundColor: theme.surfaceRaised }]}>
      <DataText style={[styles.small, styles.centred, { color: theme.textSubtle }]}>
        {heading}
      </DataText>
      <View accessible accessibilityRole="image" accessibilityLabel={t('recorder.chart')}>
        <Svg
          width={Math.max(100, width - 22)}
          height={112}
          viewBox={`0 0 ${width} ${CHART_HEIGHT}`}
          preserveAspectRatio="none"
        >
          <Rect x={left} width={chart.width} {...chart.band} fill={theme.accentSoft} />
          {chart.edges.map(({ value, y }) => (
            <Line
              key={value}
              x1={left}
              x2={right}
              y1={y}
              y2={y}
              stroke={theme.accentText}
              strokeDasharray="4 4"
            />
          ))}
          {chart.edges.map(({ value, y }) => (
            <DataSvgText
              key={value}
              x={width - 2}
              y={y - 3}
              textAnchor="end"
              fontSize={11}
              fill={theme.text}
            >
              {digits(valueLabel(value, step))}
            </DataSvgText>
          ))}
          {chart.lines.map((points) => (
            <Polyline
              key={points.split(',', 1)[0]}
              points={points}
              fill="none"
              stroke={theme.text}
              strokeWidth={2.5}
            />
          ))}
          {chart.newest && (
            <Circle cx={chart.newest.x} cy={chart.newest.y} r={4} fill={theme.accentText} />
          )}
          <DataSvgText x={left} y={165} fontSize={10} fill={theme.textSubtle}>
            {seconds(chart.from)}
          </DataSvgText>
          <DataSvgText x={right} y={165} textAnchor="end" fontSize={10} fill={theme.textSubtle}>
            {seconds(chart.from + 120)}
          </DataSvgText>
        </Svg>
      </View>
      {chart.empty && (
        <DataText style={[styles.small, styles.centred, { color: theme.textSubtle }]}>
          {t('recorder.liveWaiting')}
        </DataText>
      )}
    </View>
  );
}

/**
 * Takes its helpers from the page, so the averages are written in the same digits and units as the
 * figures above.
 */
interface BlockAveragesProps extends Pick<LiveChartProps, 'state' | 'digits'> {
  plan: WorkoutPlan;
  unit: (code: string) => string;
}

/** A lap ends with every step, so that its averages are those of the step. */
function BlockAverages({ plan, state, digits, unit }: BlockAveragesProps) {
  const theme = useRecorderTheme();
  // A plan by heart rate has no power to average, so it gets one column instead of two.
  const metrics = plan.sport === 'heartRate' ? (['hr'] as const) : (['power', 'hr'] as const);
  // One element used twice, to the left and the right of the title.
  const rule = <View style={[styles.accentRule, { backgroundColor: theme.accent }]} />;
  // The averages are those of the open lap and begin anew with it. They are rounded for display
  // here by decimals, and the statistics in the state are left as they are.
  return (
    <View style={styles.averages}>
      <Row style={styles.averagesTitle}>
        {rule}
        <DataText style={[styles.small, { color: theme.text }]}>
          {t('recorder.blockAverages')}
        </DataText>
        {rule}
      </Row>
      <Row>
        {metrics.map((metric) => (
          <View key={metric} testID={`workout-block-average-${metric}`} style={styles.average}>
            <Row style={styles.averageFigure}>
              <DataText style={[styles.averageValue, { color: theme.text }]}>
                {digits(decimals(state.lapStatistics[metric].average))}
              </DataText>
              <DataText style={[styles.small, { color: theme.textSubtle }]}>
                {unit(units[metric])}
              </DataText>
            </Row>
            <DataText style={[styles.small, { color: theme.textSubtle }]}>
              {t(metric === 'hr' ? 'recorder.metric.averageHr' : 'recorder.metric.averagePower')}
            </DataText>
          </View>
        ))}
      </Row>
    </View>
  );
}

/**
 * The halves, the times and the averages share their rows by flex, and a minimum width of 0 lets
 * the first two get narrower than their text, which then shrinks to fit. The caption keeps a
 * height of at least 22, so a half without an icon lines up with the one beside it.
 */
const styles = StyleSheet.create({
  page: { gap: 6 },
  title: { fontFamily: xeltoFonts.bold, fontSize: 20, lineHeight: 28, textAlign: 'center' },
  times: { justifyContent: 'space-between', gap: 8 },
  time: { flex: 1, alignItems: 'center', minWidth: 0 },
  timeValue: {
    alignSelf: 'stretch',
    fontFamily: xeltoFonts.numberBold,
    fontSize: 24,
    lineHeight: 34,
    textAlign: 'center',
  },
  badge: { paddingVertical: 5, paddingHorizontal: 10, borderRadius: 14 },
  badgeText: { fontFamily: xeltoFonts.bold, fontSize: 12, lineHeight: 19 },
  instrument: { flexDirection: 'row', paddingVertical: 7, borderRadius: 18 },
  rule: { width: 1, opacity: 0.3 },
  half: { flex: 1, minWidth: 0, alignItems: 'center', paddingHorizontal: 8 },
  caption: { maxWidth: '100%', gap: 5, minHeight: 22, justifyContent: 'center' },
  captionText: { flexShrink: 1 },
  centred: { alignSelf: 'stretch', textAlign: 'center' },
  live: {
    alignSelf: 'stretch',
    fontFamily: xeltoFonts.numberBold,
    fontSize: 42,
    lineHeight: 56,
    textAlign: 'center',
  },
  small: { fontSize: 12, lineHeight: 18 },
  chart: { alignItems: 'center', gap: 2, paddingVertical: 6, borderRadius: 16 },
  averages: { gap: 2 },
  averagesTitle: { justifyContent: 'center', gap: 10 },
  accentRule: { flex: 1, height: 2, borderRadius: 1 },
  average: { flex: 1, alignItems: 'center' },
  averageFigure: { gap: 5, alignItems: 'baseline' },
  averageValue: { fontFamily: xeltoFonts.numberBold, fontSize: 28, lineHeight: 36 },
});
