import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { PeakType } from '#/charts/dashboard/curve/peakTypes';
import type { PeakCurvePoint } from '#/charts/render/curve/peakCurve';
import {
  computeAverageCompareDeltaPct,
  formatDeltaPct,
  intervalDeltaPct,
} from '#/charts/render/curve/values';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { CurvesChart } from './CurvesChart';
import type { PlotSeries } from './plot';

interface PdcCurveChartProps {
  currentCurve: readonly PeakCurvePoint[];
  compareCurve: readonly PeakCurvePoint[];
  peakType: PeakType;
  onPeakTypeChange: (type: PeakType) => void;
  currentLegendLabel: string;
  compareLegendLabel: string;
  chartHeight: number;
  onExpand?: () => void;
}

const [CURRENT, COMPARE] = ['#df2063', '#7d8596'];

/** The curve of workout A over that of workout B, which it is measured against. */
export function PdcCurveChart({
  currentCurve,
  compareCurve,
  currentLegendLabel,
  compareLegendLabel,
  chartHeight,
  ...chart
}: PdcCurveChartProps) {
  const series = useMemo(() => {
    const both: PlotSeries[] = [
      {
        id: 'B',
        label: compareLegendLabel,
        color: COMPARE,
        look: 'reference',
        points: compareCurve,
      },
      {
        id: 'A',
        label: currentLegendLabel,
        color: CURRENT,
        look: 'subject',
        points: currentCurve,
      },
    ];
    return both.filter(({ points }) => points.length > 0);
  }, [currentCurve, compareCurve, currentLegendLabel, compareLegendLabel]);
  const average = useMemo(
    () => computeAverageCompareDeltaPct(currentCurve, compareCurve),
    [currentCurve, compareCurve],
  );
  return (
    <CurvesChart
      {...chart}
      series={series}
      height={chartHeight}
      renderMore={({ entries }) => {
        const of = (id: string) => entries.find(({ seriesId }) => seriesId === id)?.value;
        return <Delta light percent={intervalDeltaPct(of('A') ?? Number.NaN, of('B') ?? 0)} />;
      }}
      legend={
        <Row style={styles.legend}>
          {series.toReversed().map(({ id, label, color }) => (
            <Row key={id} style={styles.item}>
              <View style={[styles.badge, { backgroundColor: color }]}>
                <ChartText style={styles.letter}>{id}</ChartText>
              </View>
              <Name>{label}</Name>
              {id === 'A' && <Delta percent={average} />}
            </Row>
          ))}
        </Row>
      }
    />
  );
}

function Name({ children }: { children: string }) {
  const { text } = useXeltoTheme();
  return (
    <ChartText numberOfLines={1} style={[styles.name, { color: text }]}>
      {children}
    </ChartText>
  );
}

interface DeltaProps {
  percent: number | null;
  /** On the dark ground of what floats over the chart. */
  light?: boolean;
}

function Delta({ percent, light = false }: DeltaProps) {
  const { successText, errorText } = useXeltoTheme();
  if (percent === null || Number.isNaN(percent)) return null;
  const [better, worse] = light ? ['#4ade80', '#fb923c'] : [successText, errorText];
  return (
    <ChartText style={[styles.delta, { color: percent >= 0 ? better : worse }]}>
      {formatDeltaPct(percent)}
    </ChartText>
  );
}

const styles = StyleSheet.create({
  legend: { flexWrap: 'wrap', columnGap: 16, rowGap: 6 },
  item: { gap: 6, maxWidth: '100%' },
  badge: { width: 18, height: 18, borderRadius: 6, alignItems: 'center', justifyContent: 'center' },
  letter: { color: '#FFFFFF', fontSize: 11, lineHeight: 18, fontWeight: '700' },
  name: { flexShrink: 1, fontSize: 12, lineHeight: 20 },
  delta: { fontSize: 12, lineHeight: 20, fontWeight: '700', textAlign: 'center' },
});
