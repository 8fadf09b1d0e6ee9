/*
 * Sums up one series and draws it. latestReading picks the newest value, its date, the usual
 * value, the change and a note; the card shows these above a curve of the valid points. The curve
 * covers the whole window, not just the days that have values, and its touches are reported
 * upwards so that the list around it can hold still.
 */
import { StyleSheet, View } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import { chartTime, DAY_MS } from '#/charts/render/kit/days';
import { RingDataPlot } from '#/charts/render/line/RingDataPlot';
import { useDrawingWidth } from '#/design/kit/drawing';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { dayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { healthValue } from './healthMetrics';
import type { HealthSeries, HealthWindow } from './healthTrends';
import { latestReading } from './latestReading';
import { unitLabel } from './seriesNames';

interface LatestCardProps {
  series: HealthSeries;
  /**
   * Gives the curve its start and end, so days without values at either edge remain as empty
   * space.
   */
  shown: HealthWindow;
  onScrub: (active: boolean) => void;
}

/** The newest value of a source, its usual one, and all of them as a curve. */
export function LatestCard({ series, shown, onScrub }: LatestCardProps) {
  const theme = useXeltoTheme();
  const today = useToday();
  // The box around the curve reports its width on layout; the plot gets that width, but at least
  // 100.
  const [width, onLayout] = useDrawingWidth(280);
  // Needs today because a daily total isn't final before the day is over: 500 steps today against
  // a usual 8,100 show a dash for the change, and −7,600 from tomorrow on.
  const { valid, date, value, baseline, change, note } = latestReading(series, today);
  const muted = [styles.text, { color: theme.textMuted }];
  // Binds the unit, so that the curve words its values as the card does: 27,000 in seconds reads
  // 7:30.
  const formatValue = (each: number) => healthValue(each, series.unit);
  const strong = [styles.strong, { color: theme.text, fontFamily: theme.fontBold }];
  // The count sets the valid points against all points of the series, such as 28 / 30. The labels
  // are also the React keys below, so they have to differ.
  const figures = [
    [t('health.baseline'), baseline],
    [t('health.count'), `${valid.length} / ${series.points.length}`],
  ];
  // The plot's key joins the source and the first day, so another source or window mounts it
  // afresh. Its maxGap lies between one day and two: neighbouring days are joined, and a missing
  // day leaves a break. Without a valid point a text takes its place.
  return (
    <DSGlassSurface style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
      <DataText style={muted}>{t('health.latest')}</DataText>
      <Row style={styles.latest}>
        <DataText
          testID="health-latest"
          style={[styles.value, { color: theme.text, fontFamily: theme.fontBold }]}
        >
          {value}
        </DataText>
        <DataText style={muted}>{unitLabel(series)}</DataText>
      </Row>
      <DataText calendar style={muted}>
        {date ? dayText(date) : t('health.emptyRange')}
      </DataText>
      <Row style={styles.figures}>
        {figures.map(([label, figure]) => (
          <View key={label} style={styles.figure}>
            <DataText style={muted}>{label}</DataText>
            <DataText style={strong}>{figure}</DataText>
          </View>
        ))}
      </Row>
      <Row style={styles.ends}>
        <DataText style={[muted, styles.label]}>{t('health.delta')}</DataText>
        <DataText testID="health-change" style={strong}>
          {change}
        </DataText>
      </Row>
      <DataText style={muted}>{note}</DataText>
      <View onLayout={onLayout}>
        {valid.length > 0 ? (
          <RingDataPlot
            key={`${series.id}:${shown.from}`}
            points={valid.map((point) => ({
              time: chartTime(point.date),
              value: point.value ?? 0,
            }))}
            width={Math.max(100, width)}
            start={chartTime(shown.from)}
            end={chartTime(shown.to)}
            maxGap={1.5 * DAY_MS}
            color={theme.accent}
            formatValue={formatValue}
            // Seconds and metres are shown in larger units.
            formatTick={['s', 'm'].includes(series.unit) ? formatValue : undefined}
            dateOnly
            onScrubStateChange={onScrub}
          />
        ) : (
          <DataText style={muted}>{t('health.emptyRange')}</DataText>
        )}
      </View>
    </DSGlassSurface>
  );
}

const styles = StyleSheet.create({
  card: { gap: 10, padding: 16, borderRadius: 20 },
  latest: { gap: 8, alignItems: 'baseline', justifyContent: 'flex-start' },
  value: { fontSize: 38, lineHeight: 50 },
  text: { fontSize: 13, lineHeight: 22 },
  strong: { fontSize: 16, lineHeight: 26 },
  figures: { gap: 16, alignItems: 'flex-start' },
  figure: { flex: 1, minWidth: 0, gap: 2 },
  ends: { justifyContent: 'space-between', gap: 12 },
  label: { flexShrink: 1 },
});
