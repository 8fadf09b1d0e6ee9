import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Athlete } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { Row } from '#/design/Row';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { LoadFailure } from '#/shell/chrome/LoadFailure';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { ComparisonDualStreamChart } from './ComparisonDualStreamChart';
import { ComparisonMetricsPanel } from './ComparisonMetricsPanel';
import { computeComparisonDeltas } from './deltas';
import { resolveComparisonSeriesLabels } from './labels';
import { sharedMetric } from './lines';
import { ComparisonPdcChart } from './pdc/ComparisonPdcChart';
import { WorkoutSlotCard } from './picker/WorkoutSlotCard';
import {
  type ComparisonAlignment,
  type ComparisonMetric,
  type ComparisonSession,
  METRIC_TABS,
} from './session';
import type { ComparisonStreams } from './useComparisonStreams';

interface LiveComparisonProps {
  session: ComparisonSession;
  streams: ComparisonStreams;
  athletes: readonly Athlete[];
  /** Which workouts are still on their way into their slots. */
  filling: { A: boolean; B: boolean };
  onPick: (slot: 'A' | 'B') => void;
  onClear: (slot: 'A' | 'B') => void;
  onSwap: () => void;
  onMetric: (metric: ComparisonMetric) => void;
  onAlignment: (alignment: ComparisonAlignment) => void;
  onApply: () => void;
  onSave: () => void;
}

/** The comparison that is being built. */
export function LiveComparison({
  session,
  streams,
  athletes,
  filling,
  onPick,
  onClear,
  onSwap,
  onMetric,
  onAlignment,
  onApply,
  onSave,
}: LiveComparisonProps) {
  const { workoutA, workoutB, alignment } = session;
  const [asked, setAsked] = useState(false);
  // Who asks for a metric hears that neither workout has it.
  const metric = asked ? session.metric : sharedMetric(session.metric, streams);
  const isWhole = workoutA !== null && workoutB !== null;
  const isFirst = streams.loading && streams.streamA.length + streams.streamB.length === 0;
  const slot = (name: 'A' | 'B', workout: typeof workoutA) => (
    <WorkoutSlotCard
      slot={name}
      workout={workout}
      loading={filling[name]}
      onPick={() => onPick(name)}
      onClear={() => onClear(name)}
    />
  );
  return (
    <>
      <Row style={styles.slots}>
        {slot('A', workoutA)}
        {slot('B', workoutB)}
      </Row>
      {isWhole && (
        <DSButton
          variant="ghost"
          size="sm"
          label={t('native.n269e3359f539')}
          icon={<SwapIcon />}
          onPress={onSwap}
          style={styles.swap}
        />
      )}
      <DSSegmented
        size="sm"
        scrollable
        options={METRIC_TABS.map(({ id, label }) => ({ value: id, label: t(label) }))}
        value={metric}
        onChange={(next) => {
          setAsked(true);
          onMetric(next);
        }}
      />
      <DSSegmented
        options={[
          { value: 'time', label: t('native.n9699c34220a4') },
          { value: 'distance', label: t('native.n53e4b74e582d') },
        ]}
        value={alignment}
        onChange={onAlignment}
      />
      <LoadingContent
        // The empty chart asks for workouts: it doesn't stay under the loader of the first one.
        key={String(isFirst)}
        long={!isFirst}
        loading={streams.loading}
        renderContent={() => (
          <Result session={session} streams={streams} athletes={athletes} metric={metric} />
        )}
      />
      <Row style={styles.buttons}>
        <DSButton
          label={t('native.nd93a9c0c95b0')}
          disabled={!isWhole}
          onPress={onApply}
          style={styles.button}
        />
        <DSButton
          variant="neutral"
          label={t('native.n8cfe257aece4')}
          disabled={!isWhole}
          onPress={onSave}
          style={styles.button}
        />
      </Row>
    </>
  );
}

const SwapIcon = () => {
  const { text } = useXeltoTheme();
  return <Icon name="ion/swap-horizontal" size={16} color={text} />;
};

interface ResultProps extends Pick<LiveComparisonProps, 'session' | 'streams' | 'athletes'> {
  metric: ComparisonMetric;
}

function Result({ session, streams, athletes, metric }: ResultProps) {
  const { mode, workoutA, workoutB, alignment } = session;
  const { error, retry, streamA, streamB, detailA, detailB } = streams;
  const labels = resolveComparisonSeriesLabels(session, athletes);
  return (
    <View style={styles.result}>
      {error !== null && <LoadFailure onRetry={retry}>{error}</LoadFailure>}
      <ComparisonDualStreamChart
        streamA={streamA}
        streamB={streamB}
        metric={metric}
        alignment={alignment}
        {...labels}
      />
      {/* Of segments there are no curves, only that of their workout. */}
      {mode === 'two-workouts' && (
        <ComparisonPdcChart
          detailA={detailA}
          detailB={detailB}
          workoutA={workoutA}
          workoutB={workoutB}
          legendLabelA={labels.labelA}
          legendLabelB={labels.labelB}
        />
      )}
      <ComparisonMetricsPanel
        rows={computeComparisonDeltas(streams.metricsA, streams.metricsB)}
        {...labels}
        loading={streams.metricsLoading}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  slots: { alignItems: 'stretch', gap: 10 },
  swap: { alignSelf: 'center' },
  result: { gap: 16 },
  buttons: { gap: 10 },
  button: { flex: 1 },
});
