/*
 * Draws one peak curve for each selected workout, in a card and again in a full-screen modal. The
 * sources first become series with a colour, a date and the points of the chosen peak type; the
 * hidden ones are then dropped and the rest scaled for drawing. Peak type, scale and hidden ids
 * are held once in BatchMultiPdcChart and reach both charts through the same props, so a choice
 * made in one shows in the other. The legend works from the series before hiding, so a line that
 * was switched off can be switched on again.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { PDC_LABELS, type PeakType } from '#/charts/dashboard/curve/peakTypes';
import { ChartNeuCard } from '#/charts/render/card/ChartNeuCard';
import { scaleSeriesPoints } from '#/charts/render/curve/values';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { ScrollingStrip } from '#/design/controls/ScrollingStrip';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { compactDayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { toggledSet } from '#/platform/toggledSet';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { BatchCompareLandscapeModal, fullScreenPlot } from '../pdc/BatchCompareLandscapeModal';
import { CurvesChart } from '../pdc/CurvesChart';
import type { PeakCurves } from '../pdc/peaks';
import type { PlotSeries } from '../pdc/plot';
import { BATCH_PDC_COLORS } from './columns';

export interface BatchPdcSource {
  workoutId: number;
  athleteName: string;
  workoutDay: string;
  /** None while they load or where they failed. */
  curves?: PeakCurves;
  /**
   * Divides the watts on the per-kilogram scale; null where no weight is known.
   */
  weightKg: number | null;
}

interface BatchMultiPdcChartProps {
  /** In the order of the selection. */
  sources: readonly BatchPdcSource[];
  loading: boolean;
  chartHeight?: number;
}

type Scale = 'absolute' | 'perKg';

/** The best of each length in every selected workout, a line for each. */
export function BatchMultiPdcChart({
  sources,
  loading,
  chartHeight = 280,
}: BatchMultiPdcChartProps) {
  // The locale is not read inside the series memo. It is listed there only so that the dates,
  // which compactDayText writes without being given a locale, are written anew after a change of
  // language.
  const { locale } = useLocale();
  const [peakType, setPeakType] = useState<PeakType>('pw_peak');
  const [scale, setScale] = useState<Scale>('absolute');
  // Holds workout ids as text, as in the series. Nothing but a press on the legend takes an id
  // out, so a workout that is hidden, deselected and then chosen again comes back hidden while
  // this chart stays mounted.
  const [hidden, setHidden] = useState<ReadonlySet<string>>(new Set());
  const [full, setFull] = useState(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: dates follow the language
  const series = useMemo(
    () =>
      sources
        .map(({ workoutId, athleteName, workoutDay, curves, weightKg }, at) => ({
          id: String(workoutId),
          athleteName,
          date: compactDayText(workoutDay),
          color: BATCH_PDC_COLORS[at % BATCH_PDC_COLORS.length] as string,
          points: curves?.[peakType] ?? [],
          weightKg,
        }))
        .filter(({ points }) => points.length > 0),
    [sources, peakType, locale],
  );
  // Colours are already fixed by the place in the selection, before workouts without points are
  // left out. If the first of three has not loaded, the second still has the second colour, and no
  // line changes colour when the first arrives or another is hidden.
  const drawn = useMemo(() => {
    // The workouts of one athlete differ by their dates: ten names would only cover the curves.
    const ofOne = series.every(({ athleteName }) => athleteName === series[0]?.athleteName);
    // Points are filtered a second time after scaling, because a series that had points may have
    // none left on the chosen scale.
    return series
      .filter(({ id }) => !hidden.has(id))
      .map(
        (each): PlotSeries => ({
          id: each.id,
          color: each.color,
          label: ofOne ? each.date : labelOf(each),
          points: scaleSeriesPoints(each.points, peakType, scale, each.weightKg),
        }),
      )
      .filter(({ points }) => points.length > 0);
  }, [series, hidden, peakType, scale]);

  // The choice of scale is offered for power alone. The state keeps "perKg" while another peak
  // type is shown, so the unit below has to test both, and the choice is back when the user
  // returns to power.
  const power = peakType === 'pw_peak';
  // Shared by the card and the full-screen chart, which add just their own height. The text for an
  // empty chart is blank when series exist but all are hidden or lost in scaling, so the message
  // about missing data shows only if no workout has a curve of this type.
  const chart = {
    peakType,
    onPeakTypeChange: setPeakType,
    series: drawn,
    unit: power && scale === 'perKg' ? 'W/kg' : undefined,
    empty: series.length > 0 ? '' : t('native.ne498d2a54bb9'),
    controls: power && (
      <DSSegmented
        size="sm"
        options={SCALES}
        value={scale}
        onChange={setScale}
        accessibilityLabel={PDC_LABELS.tab(peakType)}
        style={styles.scale}
      />
    ),
    legend: (
      <Legend
        series={series}
        hidden={hidden}
        onToggle={(id) => setHidden(toggledSet(hidden, id))}
      />
    ),
  };
  return (
    <>
      <ChartNeuCard>
        <LoadingContent
          loading={loading}
          renderContent={() => (
            <View style={styles.content}>
              <Heading kind="title">{PDC_LABELS.title}</Heading>
              <CurvesChart {...chart} height={chartHeight} onExpand={() => setFull(true)} />
            </View>
          )}
        />
      </ChartNeuCard>
      <BatchCompareLandscapeModal
        visible={full}
        onClose={() => setFull(false)}
        title={t('native.n641d83147623')}
      >
        {({ height }) => <CurvesChart {...chart} height={fullScreenPlot(height)} />}
      </BatchCompareLandscapeModal>
    </>
  );
}

/**
 * Stands below the component that uses it, which works because it is read while rendering, after
 * the module has been evaluated.
 */
const SCALES: { value: Scale; label: string }[] = [
  { value: 'absolute', label: 'W' },
  { value: 'perKg', label: 'W/kg' },
];

/**
 * The part of a series that the legend needs. It has no points, so the legend depends neither on
 * the scale nor on what is drawn.
 */
interface Named {
  id: string;
  athleteName: string;
  date: string;
  color: string;
}

/**
 * Gives name and date together for the legend in every case; the chart shortens its own labels to
 * the date when all series belong to one athlete.
 */
const labelOf = ({ athleteName, date }: Named): string => `${athleteName} · ${date}`;

interface LegendProps {
  series: readonly Named[];
  hidden: ReadonlySet<string>;
  onToggle: (id: string) => void;
}

/** Names the lines; a press hides one or brings it back. */
function Legend({ series, hidden, onToggle }: LegendProps) {
  const { isRtl } = useLocale();
  const theme = useXeltoTheme();
  // Without a series there is nothing to switch, so the strip is left out instead of standing
  // empty.
  if (series.length === 0) return null;
  return (
    <ScrollingStrip fromEnd={isRtl}>
      <Row style={styles.legend}>
        {series.map((each) => {
          const { id, color } = each;
          const label = labelOf(each);
          // A hidden workout keeps its pill, now grey, faded and struck through, and is announced
          // as an unchecked checkbox.
          const off = hidden.has(id);
          return (
            <PressTarget
              key={id}
              accessibilityRole="checkbox"
              accessibilityLabel={label}
              checked={!off}
              onPress={() => onToggle(id)}
              style={[styles.pill, { borderColor: theme.hairline }, off && styles.off]}
            >
              <Row style={styles.name}>
                <View style={[styles.swatch, { backgroundColor: off ? '#9AA1B1' : color }]} />
                <ChartText
                  numberOfLines={1}
                  style={[styles.label, { color: theme.text }, off && styles.struck]}
                >
                  {label}
                </ChartText>
              </Row>
            </PressTarget>
          );
        })}
      </Row>
    </ScrollingStrip>
  );
}

const styles = StyleSheet.create({
  content: { gap: 10 },
  scale: { alignSelf: 'center', width: 160 },
  legend: { gap: 8 },
  pill: { maxWidth: 200, paddingHorizontal: 10, borderWidth: 1, borderRadius: 14 },
  off: { opacity: 0.45 },
  name: { gap: 6 },
  // The darkest colour is seen on a dark card too.
  swatch: { width: 10, height: 10, borderRadius: 5, borderWidth: 1, borderColor: '#FFFFFF99' },
  label: { flexShrink: 1, fontSize: 11, lineHeight: 18 },
  struck: { textDecorationLine: 'line-through' },
});
