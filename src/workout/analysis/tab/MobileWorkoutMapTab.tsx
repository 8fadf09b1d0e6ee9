import { memo, useMemo, useRef, useState } from 'react';
import { type ScrollViewInstance, useWindowDimensions, View } from 'react-native';
import { recordsOf } from '#/backend/api/readers';
import type { Id, StreamRaw, WorkoutRecord } from '#/backend/types';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { pageContent } from '#/shell/page/pageContent';
import { positiveNumber } from '#/workout-model/numbers';
import type { IntensityThresholds } from '#/workout-model/targets/metrics';
import { RunningMetricsPanel } from '../../detail/summary/running/RunningMetricsPanel';
import { createStreamHover } from '../chart/hover';
import { plannedTargets } from '../chart/plannedTargets';
import { WorkoutPdcChart } from '../curve/WorkoutPdcChart';
import { WorkoutAnalysisDetails } from '../details/WorkoutAnalysisDetails';
import { WorkoutZoneDistribution } from '../details/WorkoutZoneDistribution';
import type { WorkoutZoneTime } from '../details/zoneDistribution';
import { WorkoutMapDataPicker } from '../picker/WorkoutMapDataPicker';
import { workoutHasPeakData } from '../ranges/peakCurve';
import { type PickerTab, POWER_TAB } from '../rows/types';
import { sampledWorkout } from '../samples/sampledWorkout';
import { RunningAutoSplits } from '../splits/RunningAutoSplits';
import { useSelectionFigures } from '../statistics/useSelectionFigures';
import { WorkoutMapBottomSheet } from '../statistics/WorkoutMapBottomSheet';
import { AnalysisMap } from './AnalysisMap';
import { withAnalysedPeaks } from './analysedPeaks';
import { ChartSettings } from './ChartSettings';
import { StreamFailure, StreamSection } from './StreamSection';
import { selectionTitle } from './selectionTitle';
import { useAnalysisSelection } from './useAnalysisSelection';
import { useAnalysisSettings } from './useAnalysisSettings';

export interface MobileWorkoutMapTabProps {
  workout: WorkoutRecord;
  workoutId: number;
  /** Whose data the server reckons with. */
  userId?: Id | null;
  streamRaw: StreamRaw | null;
  streamLoading: boolean;
  streamError?: boolean;
  onStreamRetry?: () => void;
  /** There where what was measured, such as laps, couldn't be read. */
  onDetailsRetry?: () => void;
  onPeakWorkoutOpen: (workout: WorkoutRecord) => void;
  /** What the targets of the plan are counted by. */
  thresholds: IntensityThresholds;
  weightKg?: unknown;
  /** What the screen's header covers. */
  topInset: number;
  /** Tells whether the map is what lies below that header. */
  onOverMap: (overMap: boolean) => void;
  /** Nobody sees the tab while another one is shown. */
  shown: boolean;
}

/** A workout read to the second: its way, all that was recorded, and what any stretch of it was like. */
export const MobileWorkoutMapTab = memo((props: MobileWorkoutMapTabProps) => {
  const { streamRaw, streamError, onStreamRetry, topInset } = props;
  const { height } = useWindowDimensions();
  return (
    <LoadingContent
      fill
      loading={!streamRaw && !streamError}
      renderContent={() =>
        streamRaw ? (
          <Analysis {...props} streamRaw={streamRaw} />
        ) : (
          <View style={{ minHeight: 0.4 * height + topInset, paddingTop: topInset }}>
            <StreamFailure onRetry={onStreamRetry} />
          </View>
        )
      }
    />
  );
});

function Analysis({
  workout,
  workoutId,
  userId,
  streamRaw,
  streamLoading,
  streamError,
  onStreamRetry,
  onDetailsRetry,
  onPeakWorkoutOpen,
  thresholds,
  weightKg: athleteWeight,
  topInset,
  onOverMap,
  shown,
}: MobileWorkoutMapTabProps & { streamRaw: StreamRaw }) {
  useLocale();
  const samples = sampledWorkout(streamRaw, workout);
  const { points, running } = samples;
  const settings = useAnalysisSettings(workoutId);
  const [hover] = useState(createStreamHover);
  const [choosing, setChoosing] = useState(false);
  const [peakTab, choosePeakTab] = useState<PickerTab>(POWER_TAB);

  const scroll = useRef<ScrollViewInstance>(null);
  const chartTop = useRef(0);
  const scrollTo = (y: number) => scroll.current?.scrollTo({ y, animated: true });
  const { selection, ...choice } = useAnalysisSelection(samples, settings.autoZoomOnSelection, {
    toTop: () => scrollTo(0),
    toChart: () => scrollTo(Math.max(0, chartTop.current - topInset)),
  });
  const figures = useSelectionFigures(workoutId, userId, selection);
  const title = selection ? selectionTitle(selection) : undefined;

  const analysed = useMemo(
    () => withAnalysedPeaks(workout, samples, selection),
    [workout, samples, selection],
  );
  const plan = useMemo(
    () => plannedTargets(workout.structure, thresholds),
    [workout.structure, thresholds],
  );
  const weightKg =
    positiveNumber(athleteWeight) ?? positiveNumber(workout.weight ?? workout.athlete_weight);
  const list = { samples, selection, onRowClick: choice.selectDataRow };
  const zones = (name: string) =>
    recordsOf(workout.details?.zones?.[name] as WorkoutZoneTime[] | undefined);
  return (
    // Charts hold it while a finger moves along them.
    <FormScrollView
      ref={scroll}
      nestedScrollEnabled
      showsVerticalScrollIndicator={false}
      scrollEventThrottle={64}
      onScroll={({ nativeEvent }) =>
        onOverMap(nativeEvent.contentOffset.y < chartTop.current - topInset)
      }
    >
      <AnalysisMap
        workout={workout}
        workoutId={workoutId}
        samples={samples}
        selection={selection}
        hover={hover}
        topInset={topInset}
        shown={shown}
        focusToken={choice.focusToken}
      />
      <View
        onLayout={({ nativeEvent }) => {
          chartTop.current = nativeEvent.layout.y;
        }}
        style={pageContent}
      >
        <StreamSection
          hover={hover}
          loading={streamLoading}
          failure={streamError ? <StreamFailure onRetry={onStreamRetry} /> : undefined}
          onClear={choice.clearAnalysisSelection}
          onSettings={() => setChoosing(true)}
          chart={{
            samples,
            selection,
            onSelectionChange: choice.selectChartRange,
            visible: settings.visible,
            smoothLevel: settings.smoothLevel,
            autoZoomOnSelection: settings.autoZoomOnSelection,
            plan: settings.structureOn ? plan : null,
            structureOffsetSec: settings.structureOffsetSec,
            powerUnit: settings.powerUnit,
            weightKg,
          }}
        />
        <WorkoutAnalysisDetails
          selected={title}
          statsTitle={title}
          statsRequest={choice.statsRequest}
          onClear={choice.clearAnalysisSelection}
          statistics={
            <>
              {onDetailsRetry && <StreamFailure onRetry={onDetailsRetry} />}
              <WorkoutMapBottomSheet workout={workout} {...figures} />
              {running && (
                <RunningMetricsPanel
                  selection={selection !== null}
                  metrics={(figures.highlight ?? workout).running_metrics}
                />
              )}
            </>
          }
          laps={
            onDetailsRetry ? (
              <StreamFailure onRetry={onDetailsRetry} />
            ) : (
              <WorkoutMapDataPicker only="laps" workout={workout} {...list} />
            )
          }
          splits={
            running && (
              <RunningAutoSplits
                stream={points}
                selectedNumber={selection?.splitNumber}
                onSelect={choice.selectSplit}
              />
            )
          }
          peaks={
            <WorkoutMapDataPicker
              only="peaks"
              workout={analysed}
              {...list}
              activeTab={peakTab}
              onTabChange={choosePeakTab}
              weightKg={weightKg}
            />
          }
        />
        {workoutHasPeakData(analysed) && (
          <WorkoutPdcChart
            data={analysed}
            userId={userId}
            currentLabel={selection ? t('analysisLayout.selected') : undefined}
            onWorkoutClick={onPeakWorkoutOpen}
          />
        )}
        {!selection && (
          <>
            <WorkoutZoneDistribution
              kind="heart"
              title={t('native.nc700da4e873c')}
              zones={zones('hr_zones')}
            />
            <WorkoutZoneDistribution
              kind="power"
              title={t('native.n1d1af4b05f04')}
              zones={zones('pw_zones')}
            />
          </>
        )}
      </View>
      <ChartSettings
        visible={choosing}
        onClose={() => setChoosing(false)}
        settings={settings}
        samples={samples}
        hasStructure={plan !== null}
        hasWeight={weightKg !== null}
      />
    </FormScrollView>
  );
}
