import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { WorkoutRecord } from '#/backend/types';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { whenIdle } from '#/platform/idle';
import { DSRequestError } from '#/shell/chrome/DSRequestError';
import { type LateState, late } from '#/shell/late/late';
import type { IntensityThresholds } from '#/workout-model/targets/metrics';
import { useWorkoutStream } from '../analysis/samples/useWorkoutStream';
import type { MobileWorkoutMapTabProps } from '../analysis/tab/MobileWorkoutMapTab';
import type { WorkoutPeople } from './workoutPeople';

const MobileWorkoutMapTab = late(
  async () => (await import('../analysis/tab/MobileWorkoutMapTab')).MobileWorkoutMapTab,
  Preparing,
);

interface AnalysisPaneProps
  extends Pick<MobileWorkoutMapTabProps, 'topInset' | 'onOverMap' | 'onDetailsRetry'> {
  workout: WorkoutRecord;
  people: WorkoutPeople;
  thresholds: IntensityThresholds;
  /** It stays as it is while another tab is shown. */
  shown: boolean;
  onOpenWorkout: (workout: WorkoutRecord) => void;
}

/** The analysis of a workout, which is neither loaded nor drawn before it is wanted. */
export function AnalysisPane({
  workout,
  people: { ownerId, trained },
  thresholds,
  shown,
  onOpenWorkout,
  ...head
}: AnalysisPaneProps) {
  const inFront = useIsFocused() && shown;
  const stream = useWorkoutStream(workout.id, inFront);
  const [begun, setBegun] = useState(false);
  // The tabs change first: so much to draw would hold them up.
  useEffect(() => (shown && !begun ? whenIdle(() => setBegun(true)) : undefined), [shown, begun]);
  if (!begun) return shown && <Preparing topInset={head.topInset} />;
  return (
    <MobileWorkoutMapTab
      {...head}
      workout={workout}
      thresholds={thresholds}
      workoutId={workout.id}
      userId={ownerId}
      weightKg={trained?.setting?.weight}
      streamRaw={stream.streamRaw}
      streamLoading={stream.loading}
      streamError={stream.error}
      onStreamRetry={stream.reload}
      onPeakWorkoutOpen={onOpenWorkout}
      shown={inFront}
    />
  );
}

function Preparing({ topInset, error, tryAgain }: { topInset: number } & Partial<LateState>) {
  const theme = useXeltoTheme();
  if (error) {
    return (
      <View style={{ marginTop: topInset }}>
        <DSRequestError error={error} tryAgain={tryAgain} />
      </View>
    );
  }
  return (
    <View style={[styles.preparing, { marginTop: topInset }]}>
      <NmActivityIndicator color={theme.accentText} />
      <DataText kind="medium" tone="muted">
        {t('native.nb603857d3f54')}
      </DataText>
    </View>
  );
}

const styles = StyleSheet.create({
  preparing: { minHeight: 220, alignItems: 'center', justifyContent: 'center', gap: 12 },
});
