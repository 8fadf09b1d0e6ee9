/*
 * Shows one metric with its chosen value, its change over time, a plot to touch and a list that
 * can be opened. The points go through `metricTrendGeometry` on each render, and the resulting
 * `coords` feed the drawing, the cursor, the mark, the texts and the list, so an index means the
 * same reading in all of them. A touch, a step and a row of the list all end in `choose`, which
 * stores the index with its reading. The next render checks that pair against the new `coords` and
 * falls back to the latest reading where they differ.
 */
import { StyleSheet, View } from 'react-native';
import { useDrawingWidth } from '#/design/kit/drawing';
import { ControlsOf, PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { getLocale, localeValue, t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import { presentHealthMetricName } from '#/workout-model/healthMetricNames';
import { useCardChoice } from '../card/cardChoices';
import type { MetricSeries } from '../data/metrics';
import { ChartCursor } from '../kit/ChartCursor';
import { ChartFrame } from '../kit/ChartFrame';
import { nearestAt, nearestMark } from '../kit/nearest';
import { ChartTouch } from '../touch/ChartTouch';
import { metricTrendGeometry, type Reading } from './geometry';
import { MetricDrawing } from './MetricDrawing';
import { readingDate, unitOf, withUnit } from './metricTexts';
import { ReadingList } from './ReadingList';

interface MetricPlotProps {
  series: MetricSeries;
  color: string;
  height: number;
}

/**
 * The least width that is drawn, whatever was measured. With the usual left edge of 44 and 20 kept
 * free on the right, 160 still leaves 96 for the readings.
 */
const NARROWEST = 160;

/** The reading under the finger; of several on its day the nearest. */
function readingAt(coords: readonly Reading[], x: number, y: number): Reading | undefined {
  // Found by x alone, which settles the day. Readings of one day get exactly the same x from the
  // geometry, so the comparison below can be strict, and the height of the finger then decides
  // among them.
  const nearest = coords[nearestAt(coords, x, (reading) => reading.x)];
  return (
    nearest &&
    nearestMark(
      coords.filter((reading) => reading.x === nearest.x),
      x,
      y,
    )
  );
}

/**
 * Compares contents, as the geometry makes new objects on each render and identity would never
 * hold from one to the next. Two missing readings count as the same, so a caller has to check
 * separately that there is a choice.
 */
const isSameReading = (one: Reading | undefined, other: Reading | undefined): boolean =>
  one?.date === other?.date && one?.value === other?.value;

/** One metric over time, the reading that was chosen, and all of them as a list. */
export function MetricPlot({ series, color, height }: MetricPlotProps) {
  const theme = useXeltoTheme();
  const [measured, onLayout] = useDrawingWidth(340);
  // The reading is stored beside its index because the index alone can't tell whether the series
  // has changed underneath it.
  const [selected, select] = useCardChoice<{ at: number; reading: Reading } | undefined>(
    `reading ${series.name}`,
    undefined,
  );
  const [open, setOpen] = useCardChoice(`readings ${series.name}`, false);
  const width = Math.max(NARROWEST, Math.round(measured));
  const geometry = metricTrendGeometry(series.points, width, height);
  // Stands after the hooks, which have to run in the same order on every render, with or without
  // readings.
  if (!geometry) return null;

  const { coords } = geometry;
  const last = coords.length - 1;
  // After others have come before it, another reading stands in its place.
  const kept = selected && coords[selected.at];
  // With nothing chosen both sides are undefined and this is true, which is why the next line asks
  // for `selected` as well. If index 1 was chosen and an older reading arrives, `coords[1]` holds
  // what was at 0 before, the two differ, and the latest is shown instead.
  const isKept = isSameReading(kept, selected?.reading);
  const at = selected && isKept ? selected.at : last;
  // A geometry has at least one reading, and `at` is either an index that was just checked or the
  // last one, so there is a reading here.
  const shown = coords[at] as Reading;
  // An index outside the list leaves the choice as it was.
  const choose = (next: number) => {
    const reading = coords[next];
    if (reading) select({ at: next, reading });
  };
  // `indexOf` goes by identity, so `readingAt` has to hand back an element of `coords` itself. A
  // copy would give -1, which `choose` ignores.
  const chooseAt = (x: number, y: number) => {
    const reading = readingAt(coords, x, y);
    if (reading) choose(coords.indexOf(reading));
  };

  const name = presentHealthMetricName(series.name, getLocale());
  const unit = unitOf(series);
  // From the first reading to the last, whichever one is chosen. From 70 to 72.5 kg it reads "+2.5
  // kg"; a loss brings its own minus sign, and no change has no sign.
  const change = (coords[last]?.value ?? 0) - (coords[0]?.value ?? 0);
  const changeText = `${t('charts.metricsTrend.change')}: ${change > 0 ? '+' : ''}${withUnit(change, unit)}`;
  // Goes by position: the last reading is called the latest even when it was picked by hand.
  const which = t(at === last ? 'charts.metricsTrend.latest' : 'charts.metricsTrend.selected');
  const when = `${which} · ${readingDate(shown)}`;
  const muted = { color: theme.textMuted };
  return (
    <View style={[styles.metric, { borderTopColor: theme.hairline }]}>
      <Row style={styles.header}>
        <View style={styles.names}>
          <Row style={styles.name}>
            <View style={[styles.dot, { backgroundColor: color }]} />
            <ChartText style={[styles.title, { color: theme.text }]}>{name}</ChartText>
          </Row>
          <ChartText style={[styles.small, muted]}>{when}</ChartText>
        </View>
        <View style={[styles.figures, { alignItems: localeValue('flex-start', 'flex-end') }]}>
          <ChartText style={[styles.value, { color: theme.text }]}>
            {withUnit(shown.value, unit)}
          </ChartText>
          {last > 0 && <ChartText style={[styles.small, muted]}>{changeText}</ChartText>}
        </View>
      </Row>
      <ChartFrame
        width={width}
        height={height}
        onLayout={onLayout}
        over={
          <>
            <ChartCursor plot={geometry} x={shown.x} color={color} dash="3 5" />
            <Mark at={shown} color={color} />
            <ChartTouch
              label={name}
              value={`${withUnit(shown.value, unit)}, ${readingDate(shown)}`}
              resetKey={series}
              onSelect={({ x, y }) => chooseAt(x, y)}
              onStep={(by) => choose(clamp(at + by, 0, last))}
            />
          </>
        }
      >
        <MetricDrawing geometry={geometry} color={color} />
      </ChartFrame>
      <Row style={styles.footer}>
        <ChartText style={[styles.small, muted]}>
          {t('charts.metricsTrend.count', { count: coords.length })}
        </ChartText>
        {last === 0 ? (
          <ChartText style={[styles.small, styles.hint, muted]}>
            {t('charts.metricsTrend.single')}
          </ChartText>
        ) : (
          <ControlsOf value={name}>
            <TextButton onPress={() => select(undefined)}>
              {t('charts.metricsTrend.latest')}
            </TextButton>
          </ControlsOf>
        )}
      </Row>
      <ControlsOf value={name}>
        <TextButton expanded={open} onPress={() => setOpen(!open)}>
          {t(open ? 'auditFixes.hideReadings' : 'auditFixes.readings')}
        </TextButton>
      </ControlsOf>
      {open && (
        <ReadingList name={name} unit={unit} readings={coords} selected={at} onSelect={choose} />
      )}
    </View>
  );
}

/** The chosen reading stands out from the others. It lies over the drawing, as all that moves. */
function Mark({ at: { x, y }, color }: { at: Reading; color: string }) {
  // The box is 20 wide and high, so taking 10 off both coordinates puts its middle on the reading.
  // It moves by its transform, while its place in the layout stays at the top left.
  const { surfaceRaised } = useXeltoTheme();
  return (
    <View style={[styles.mark, { transform: [{ translateX: x - 10 }, { translateY: y - 10 }] }]}>
      <View style={[styles.halo, { backgroundColor: color }]} />
      <View style={[styles.reading, { backgroundColor: color, borderColor: surfaceRaised }]} />
    </View>
  );
}

/**
 * `children` is a plain string because it serves twice, as the visible text and as the
 * accessibility label.
 */
interface TextButtonProps {
  expanded?: boolean;
  onPress: () => void;
  children: string;
}

/**
 * `expanded` is left undefined by a button that opens nothing.
 */
function TextButton({ expanded, onPress, children }: TextButtonProps) {
  const { accentText } = useXeltoTheme();
  return (
    <PressTarget
      accessibilityLabel={children}
      expanded={expanded}
      onPress={onPress}
      style={styles.button}
    >
      <ChartText style={[styles.small, { color: accentText }]}>{children}</ChartText>
    </PressTarget>
  );
}

/**
 * `halo` fills the box of `mark` and is taken out of the layout, so `reading` is centred in the
 * box by itself and the two share one middle. `mark` takes no touches, as it lies over the plot.
 */
const styles = StyleSheet.create({
  metric: { paddingVertical: 14, borderTopWidth: StyleSheet.hairlineWidth },
  header: { alignItems: 'flex-start', justifyContent: 'space-between', gap: 12 },
  names: { flexShrink: 1, gap: 4 },
  name: { gap: 8 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  title: { flexShrink: 1, fontSize: 14, fontWeight: '700' },
  figures: { gap: 2 },
  value: { fontSize: 20, fontWeight: '700' },
  small: { fontSize: 12 },
  hint: { flex: 1, textAlign: 'center' },
  footer: { justifyContent: 'space-between', gap: 12, minHeight: 44 },
  button: { alignSelf: 'center', paddingHorizontal: 8 },
  mark: {
    position: 'absolute',
    left: 0,
    top: 0,
    width: 20,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  halo: { position: 'absolute', width: 20, height: 20, borderRadius: 10, opacity: 0.2 },
  reading: { width: 12, height: 12, borderRadius: 6, borderWidth: 2 },
});
