import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { Id, WorkoutRecord } from '#/backend/types';
import { PDC_LABELS } from '#/charts/dashboard/curve/peakTypes';
import { WorkoutCurveCard } from '#/charts/dashboard/curve/WorkoutCurveCard';
import { PeakSourceWorkoutSheet } from '#/charts/dashboard/workouts/PeakSourceWorkoutSheet';
import { ChartFullScreen, TurnedScrollView } from '#/charts/render/panel/ChartFullScreen';
import { PressTarget } from '#/design/motion/PressTarget';
import { wayOut } from '#/design/motion/waysOut';
import { Row } from '#/design/Row';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { isRunningWorkout } from '#/workout-model/running';
import { useWorkoutPdcChart } from './useWorkoutPdcChart';

interface WorkoutPdcChartProps {
  /** Its peaks may be those of a stretch of it. */
  data: WorkoutRecord;
  userId?: Id | null;
  /** Names the workout's curve, in place of its day. */
  currentLabel?: string;
  /** Opens the workout that a point of the curve is from. */
  onWorkoutClick: (workout: WorkoutRecord) => void;
}

const FULL_SCREEN = {
  dark: { background: '#232323', button: '#353535', sign: '#F2F4F8' },
  light: { background: '#E8ECF3', button: '#DDE2EB', sign: '#1A1F2B' },
};

/** The peak curve of a workout beside the athlete's best of other days. */
export function WorkoutPdcChart({
  data,
  userId,
  currentLabel,
  onWorkoutClick,
}: WorkoutPdcChartProps) {
  const { name } = useXeltoTheme();
  const { width, height } = useWindowDimensions();
  const chart = useWorkoutPdcChart({ workout: data, userId });
  const [full, setFull] = useState(false);
  const [source, setSource] = useState<number>();
  const leave = () => setFull(false);

  const openSource = (interval: number, series: 'current' | 'compare') => {
    const curve = series === 'compare' ? chart.compareCurve : chart.currentPdcCurve;
    const workoutId = Number(curve.find((point) => point.interval === interval)?.workoutId);
    if (!(workoutId > 0)) return;
    leave();
    setSource(workoutId);
  };
  const running = isRunningWorkout(data);
  const card = {
    running,
    paceSelected: running && chart.pdcPeakType === 'sd_peak',
    availablePeakTypes: chart.availablePeakTypes,
    currentCurve: chart.currentPdcCurve,
    compareCurve: chart.compareCurve,
    compareStart: chart.compareStart,
    compareEnd: chart.compareEnd,
    rangeEndDate: chart.rangeEndDate,
    currentLegendLabel: currentLabel ?? chart.currentPdcLabel,
    peakType: chart.pdcPeakType,
    onPeakTypeChange: chart.setPdcPeakType,
    onComparePresetApply: chart.applyComparePreset,
    onPointPress: ({ interval, series }: { interval: number; series: 'current' | 'compare' }) =>
      openSource(interval, series),
    comparing: chart.pdcLoading,
  };
  const colors = FULL_SCREEN[name];
  return (
    <>
      {chart.showPdc && <WorkoutCurveCard {...card} onExpand={() => setFull(true)} />}
      <ChartFullScreen
        visible={full}
        onClose={leave}
        background={colors.background}
        label={PDC_LABELS.title}
      >
        <TurnedScrollView contentContainerStyle={styles.page}>
          <Row style={styles.row}>
            <PressTarget
              ref={wayOut}
              accessibilityLabel={t('native.ncc8a40ff3e26')}
              onPress={leave}
            >
              <View style={[styles.close, { backgroundColor: colors.button }]}>
                <Icon name="ion/close" size={22} color={colors.sign} />
              </View>
            </PressTarget>
            <View style={styles.card}>
              <WorkoutCurveCard
                {...card}
                layoutMode="fullscreen"
                chartHeight={Math.max(260, 0.72 * Math.min(width, height))}
              />
            </View>
          </Row>
        </TurnedScrollView>
      </ChartFullScreen>
      <PeakSourceWorkoutSheet
        workoutId={source}
        currentWorkout={data}
        onClose={() => setSource(undefined)}
        onOpen={onWorkoutClick}
      />
    </>
  );
}

const styles = StyleSheet.create({
  page: { padding: 12 },
  row: { alignItems: 'flex-start', gap: 8 },
  card: { flex: 1, minWidth: 0 },
  close: {
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
