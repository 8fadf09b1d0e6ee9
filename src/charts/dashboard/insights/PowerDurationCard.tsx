import { useState } from 'react';
import { StyleSheet } from 'react-native';
import type { Id } from '#/backend/types';
import { ChartIconButton } from '#/charts/render/card/ChartIconButton';
import { mergeHoverRows } from '#/charts/render/curve/hoverRows';
import type { CurveDateRange } from '#/charts/render/kit/pickerDates';
import { Row } from '#/design/Row';
import { t } from '#/locale/translate';
import { useAnswer } from '#/shell/requests/useAnswer';
import { useAppReturn } from '#/shell/requests/useSignals';
import { curveRangeLabel, dashboardCurveRange } from '../curve/compareRange';
import { axisLabel } from '../curve/curveTexts';
import { type PeakTable, readPeakCurve } from '../curve/peakAnswers';
import { type CurveMetric, METRIC_PEAKS } from '../curve/peakTypes';
import { WorkoutCurveCard } from '../curve/WorkoutCurveCard';
import { ChartReferenceGuide } from '../guides/ChartReferenceGuide';
import { type ChosenPeak, PeakWorkoutSheet } from '../workouts/PeakWorkoutSheet';
import { type CurvePreset, DashboardCurveComparison } from './DashboardCurveComparison';
import { InsightCard, InsightGuideTexts, insightTitle } from './InsightCard';
import { Unavailable } from './PowerInsights';

const USUAL_OFFSET = 180;

export interface PowerDurationCardProps {
  userId: Id;
  range: CurveDateRange;
  /** Compares from the start, with these days. */
  initialCurveComparison?: CurveDateRange;
  /** What the range is called, such as "This week". */
  currentCurveLabel?: string;
  /** What it begins with. */
  initialCurveMetric?: CurveMetric;
  onRemove?: () => void;
}

function usePeakCurve(athleteId: Id, range: CurveDateRange | undefined, table: PeakTable) {
  return useAnswer({
    ask: range && [athleteId, range.start, range.end, table].join(' '),
    athleteId,
    read: (signal) => readPeakCurve(athleteId, range as CurveDateRange, table, signal),
  });
}

/** The best of each length in the range, beside the best of other days. */
export function PowerDurationCard({
  userId,
  range,
  initialCurveComparison,
  currentCurveLabel = t('native.nfcbad77f6620'),
  initialCurveMetric = 'power',
  onRemove,
}: PowerDurationCardProps) {
  const [peakType, setPeakType] = useState(METRIC_PEAKS[initialCurveMetric]);
  const [pace, setPace] = useState(initialCurveMetric === 'pace');
  const [compared, setCompared] = useState(initialCurveComparison !== undefined);
  const [preset, setPreset] = useState<CurvePreset>(
    initialCurveComparison ? 'custom' : USUAL_OFFSET,
  );
  const [custom, setCustom] = useState(initialCurveComparison);
  const [peak, setPeak] = useState<{ scope: string; peak: ChosenPeak }>();

  const comparison =
    preset === 'custom'
      ? (custom ?? dashboardCurveRange(range.start, range.end, USUAL_OFFSET))
      : dashboardCurveRange(range.start, range.end, preset);
  const table = pace ? 'pace_by_distance_peak' : peakType;
  const current = usePeakCurve(userId, range, table);
  const past = usePeakCurve(userId, compared ? comparison : undefined, table);
  // A watch may have brought a ride meanwhile.
  useAppReturn(current.retry);
  const [currentCurve, compareCurve] = [current.data ?? [], (compared && past.data) || []];
  const compareLabel = t('charts.dashboardCurve.comparisonRange');

  // What was chosen from other curves isn't there any more.
  const scope = [userId, table, compared, ...Object.values({ ...range }), comparison.start].join();
  const openPoint = (interval: number, series: 'current' | 'compare') => {
    const row = mergeHoverRows(currentCurve, compareCurve).find(
      (each) => each.interval === interval,
    );
    if (!row) return;
    const [workoutId, label, days] =
      series === 'current'
        ? [row.currentWorkoutId, currentCurveLabel, range]
        : [row.compareWorkoutId, compareLabel, comparison];
    const from = `${label} · ${curveRangeLabel(days)}`;
    setPeak({
      scope,
      peak: {
        workoutId,
        label: axisLabel(interval, pace),
        figures: ({ date, duration, load, distance }) => [from, date, duration, load, distance],
      },
    });
  };
  return (
    <InsightCard
      type="power_duration"
      ready={!current.loading}
      actions={
        <Row style={styles.actions}>
          <ChartReferenceGuide compact type="power_duration">
            <InsightGuideTexts type="power_duration" />
          </ChartReferenceGuide>
          {onRemove && (
            <ChartIconButton
              name="ion/close"
              label={t('native.n45df70d9afd5', { p0: insightTitle('power_duration') })}
              onPress={onRemove}
            />
          )}
        </Row>
      }
    >
      <WorkoutCurveCard
        currentCurve={currentCurve}
        compareCurve={compareCurve}
        peakType={peakType}
        layoutMode="dashboard"
        hideHeader
        loading={current.loading}
        problem={
          current.error && !current.data ? <Unavailable onRetry={current.retry} /> : undefined
        }
        onPeakTypeChange={setPeakType}
        paceSelected={pace}
        onPaceSelectedChange={setPace}
        showComparison={compared}
        compareStart={comparison.start}
        compareEnd={comparison.end}
        currentLegendLabel={currentCurveLabel}
        compareLegendLabel={compareLabel}
        onPointPress={({ interval, series }) => openPoint(interval, series)}
        comparisonControls={
          <DashboardCurveComparison
            enabled={compared}
            onEnabledChange={setCompared}
            preset={preset}
            range={comparison}
            onPreset={setPreset}
            onCustom={(days) => {
              setCustom(days);
              setPreset('custom');
            }}
            loading={past.loading}
            error={past.error !== undefined}
            empty={past.data?.length === 0}
            onRetry={past.retry}
          />
        }
      />
      <PeakWorkoutSheet
        peak={peak?.scope === scope ? peak.peak : undefined}
        onClose={() => setPeak(undefined)}
      />
    </InsightCard>
  );
}

const styles = StyleSheet.create({ actions: { gap: 8 } });
