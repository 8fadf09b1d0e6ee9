import { useIsFocused } from '@react-navigation/native';
import { lazy, Suspense, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { WorkoutRecord } from '#/backend/types';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { whenIdle } from '#/platform/idle';
import type { IntensityThresholds } from '#/workout-model/targets/metrics';
import { useWorkoutStream } from '../analysis/samples/useWorkoutStream';
import type { MobileWorkoutMapTabProps } from '../analysis/tab/MobileWorkoutMapTab';
import type { WorkoutPeople } from './workoutPeople';

const MobileWorkoutMapTab = lazy(async () => ({
  default: (await import('../analysis/tab/MobileWorkoutMapTab')).MobileWorkoutMapTab,
}));

interface AnalysisPaneProps extends Pick<MobileWorkoutMapTabProps, 'topInset' | 'onOverMap'> {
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
  const preparing = <Preparing topInset={head.topInset} />;
  if (!begun) return shown && preparing;
  return (
    <Suspense fallback={preparing}>
      <MobileWorkoutMapTab
        {...head}
        {...{ workout, thresholds }}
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
    </Suspense>
  );
}

function Preparing({ topInset }: { topInset: number }) {
  const theme = useXeltoTheme();
  return (
    <View style={[styles.preparing, { marginTop: topInset }]}>
      <NmActivityIndicator color={theme.accentText} />
      <DataText style={[styles.text, { color: theme.textMuted }]}>
        {t('native.nb603857d3f54')}
      </DataText>
    </View>
  );
}

const styles = StyleSheet.create({
  preparing: { minHeight: 220, alignItems: 'center', justifyContent: 'center', gap: 12 },
  text: { fontSize: 13, lineHeight: 21 },
});
