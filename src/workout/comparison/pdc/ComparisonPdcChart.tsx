/*
 * Shows the peak curves of two workouts in a card, and the same chart again in full screen. The
 * details of each side become one curve per kind of peak, and the chosen kind picks the pair to
 * draw. That choice is held here, above both charts, so it survives opening and closing the full
 * screen.
 */
import { useMemo, useState } from 'react';
import type { PeakType } from '#/charts/dashboard/curve/peakTypes';
import { ChartNeuCard } from '#/charts/render/card/ChartNeuCard';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { BatchCompareLandscapeModal, fullScreenPlot } from './BatchCompareLandscapeModal';
import { PdcCurveChart } from './PdcCurveChart';
import { hasPeaks, peakCurves } from './peaks';

interface ComparisonPdcChartProps {
  /** Workout records with their details; null while they load. */
  detailA: object | null | undefined;
  detailB: object | null | undefined;
  /** What the slots hold: the card stands only between two workouts. */
  workoutA: object | null;
  workoutB: object | null;
  legendLabelA: string;
  legendLabelB: string;
  chartHeight?: number;
}

/** The best of each length in workout A, over that in workout B. */
export function ComparisonPdcChart({
  detailA,
  detailB,
  workoutA,
  workoutB,
  legendLabelA,
  legendLabelB,
  chartHeight = 260,
}: ComparisonPdcChartProps) {
  useLocale();
  const [peakType, setPeakType] = useState<PeakType>('pw_peak');
  const [full, setFull] = useState(false);
  // Worked out again only when the details object changes, not on each change of tab or size.
  const a = useMemo(() => peakCurves(detailA), [detailA]);
  const b = useMemo(() => peakCurves(detailB), [detailB]);
  // Stands after the hooks, which must run in the same order at each render. Peaks of any kind on
  // either side keep the card, so a kind without curves doesn't take the tabs away.
  if (!workoutA || !workoutB || !(hasPeaks(a) || hasPeaks(b))) return null;
  const chart = {
    peakType,
    onPeakTypeChange: setPeakType,
    currentCurve: a[peakType],
    compareCurve: b[peakType],
    currentLegendLabel: legendLabelA,
    compareLegendLabel: legendLabelB,
  };
  // Only the chart in the card gets onExpand; the one in full screen takes its height from the
  // window instead of chartHeight.
  return (
    <>
      <ChartNeuCard>
        <PdcCurveChart {...chart} chartHeight={chartHeight} onExpand={() => setFull(true)} />
      </ChartNeuCard>
      <BatchCompareLandscapeModal
        visible={full}
        onClose={() => setFull(false)}
        title={t('native.n19ff0103f775')}
      >
        {({ height }) => <PdcCurveChart {...chart} chartHeight={fullScreenPlot(height)} />}
      </BatchCompareLandscapeModal>
    </>
  );
}
