import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { CurveTabs } from '#/charts/dashboard/curve/CurveTabs';
import { PDC_LABELS, type PeakType } from '#/charts/dashboard/curve/peakTypes';
import { ChartIconButton } from '#/charts/render/card/ChartIconButton';
import type { MultiCurveHoverRow } from '#/charts/render/curve/hoverRows';
import { NoValues } from '#/charts/render/kit/NoValues';
import { Row } from '#/design/Row';
import { t } from '#/locale/translate';
import { CurvesPlot } from './CurvesPlot';
import type { PlotSeries } from './plot';

export interface CurvesChartProps {
  peakType: PeakType;
  onPeakTypeChange: (type: PeakType) => void;
  /** The curves to draw, each with points. */
  series: readonly PlotSeries[];
  unit?: string;
  height: number;
  /** What else can be chosen, beside the kinds of peaks. */
  controls?: ReactNode;
  /** Says in place of the plot why there is none. */
  empty?: string;
  legend: ReactNode;
  renderMore?: (row: MultiCurveHoverRow) => ReactNode;
  onExpand?: () => void;
}

/** The peak curves of several workouts, one kind of peaks at a time. */
export function CurvesChart({
  peakType,
  onPeakTypeChange,
  series,
  unit = PDC_LABELS.unit(peakType),
  height,
  controls,
  empty = PDC_LABELS.empty,
  legend,
  renderMore,
  onExpand,
}: CurvesChartProps) {
  const drawn = series.length > 0;
  return (
    <View style={styles.chart}>
      <Row style={styles.controls}>
        <View style={styles.tabs}>
          <CurveTabs
            kind={{ peakType, running: false, pace: false, distance: false }}
            dashboard={false}
            width={300}
            label={PDC_LABELS.title}
            onPeakTypeChange={onPeakTypeChange}
          />
        </View>
        {onExpand && drawn && (
          <ChartIconButton
            name="mci/fullscreen"
            label={t('native.na8f54d5904dc')}
            onPress={onExpand}
          />
        )}
        {controls}
      </Row>
      {drawn ? (
        <CurvesPlot
          series={series}
          unit={unit}
          height={height}
          renderMore={renderMore}
          label={`${PDC_LABELS.title}, ${PDC_LABELS.tab(peakType)}`}
        />
      ) : (
        <View style={[styles.empty, { minHeight: height / 2 }]}>
          <NoValues>{empty}</NoValues>
        </View>
      )}
      {legend}
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { gap: 10 },
  // On a phone held upright, the others stand below. Phones wrap by the least width alone.
  controls: { flexWrap: 'wrap', justifyContent: 'center', gap: 8 },
  tabs: { flexGrow: 1, flexShrink: 1, flexBasis: 160, minWidth: 160 },
  empty: { justifyContent: 'center' },
});
