import { type ComponentType, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { read } from '#/backend/api/read';
import { workoutOf } from '#/backend/api/workoutReads';
import type { Id, WorkoutRecord } from '#/backend/types';
import { Action } from '#/design/feature/Action';
import { Copy } from '#/design/feature/Copy';
import { XeltoDayWorkoutListRtl } from '#/design/kit/XeltoDayWorkoutList';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { t } from '#/locale/translate';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { useAnswer } from '#/shell/requests/useAnswer';
import { serverNumber } from '#/workout-model/numbers';
import { useOpenWorkout } from './useOpenWorkout';
import { type WorkoutFigures, workoutFigures, workoutRow } from './workoutRow';

/** The best of a chart that the user asks about. */
export interface ChosenPeak {
  /** The workout that it is from, where that is known. */
  workoutId?: number;
  /** How long or far it went. */
  label?: string;
  /** In place of a name, for a workout without one. */
  untitled?: string;
  /** Said where no workout is known. */
  missing?: string;
  /** What the row says, of the workout and of the peak itself. */
  figures: (workout: WorkoutFigures) => (string | undefined)[];
}

/** Draws the power of a whole workout, whose time is in seconds. */
export type PowerPreview = ComponentType<{ workoutId: Id; totalTime: number }>;

interface PeakWorkoutSheetProps {
  /** The sheet is open while there is one. */
  peak?: ChosenPeak;
  onClose: () => void;
  /** A workout at hand, which needn't be asked for. */
  known?: WorkoutRecord | null;
  /** In place of the way to the workout's own screen. */
  onOpen?: (workout: WorkoutRecord) => void;
  /** For peaks of power: it stands below the workout. */
  Preview?: PowerPreview;
}

const NOTHING: ChosenPeak = { figures: () => [] };

async function readWorkout(id: number, signal: AbortSignal): Promise<WorkoutRecord> {
  return { ...(await read(workoutOf(id), { signal })), id };
}

/** The workout behind a point of a chart. */
export function PeakWorkoutSheet({ peak, onClose, known, onOpen, Preview }: PeakWorkoutSheetProps) {
  // It stays while the sheet goes.
  const [shown, setShown] = useState(peak);
  if (peak && peak !== shown) setShown(peak);
  const open = useOpenWorkout();
  const { workoutId, label, untitled, missing, figures } = shown ?? NOTHING;
  const atHand = workoutId !== undefined && Number(known?.id) === workoutId ? known : undefined;
  const { data, error, loading, retry } = useAnswer({
    ask: peak && workoutId && !atHand ? String(workoutId) : undefined,
    about: String(workoutId),
    read: (signal) => readWorkout(Number(workoutId), signal),
  });
  const workout = atHand ?? data;

  const content = () => {
    if (workout) {
      const row = workoutRow(workout, {
        figures: figures(workoutFigures(workout)),
        untitled: untitled ?? t('native.n0ee1d7fc48f4', { p0: workout.id }),
        onPress() {
          onClose();
          (onOpen ?? open)(workout);
        },
      });
      return (
        <View style={styles.workout}>
          <XeltoDayWorkoutListRtl items={[row]} />
          {Preview && (
            <Preview
              key={workout.id}
              workoutId={workout.id}
              totalTime={serverNumber(workout.total_time) ?? 0}
            />
          )}
        </View>
      );
    }
    const problem = error ? t('native.n03b353a292c1') : (missing ?? t('native.n984a9a4780f8'));
    return (
      <View style={styles.problem}>
        <Copy muted>{problem}</Copy>
        {error !== undefined && <Action label={t('common.retry')} onPress={retry} />}
      </View>
    );
  };
  return (
    <DSBottomSheet
      visible={peak !== undefined}
      onClose={onClose}
      title={[t('native.n452b3648a660'), label].filter(Boolean).join(' · ')}
    >
      <View testID="peak-source-workout-sheet" style={styles.body}>
        <LoadingContent loading={loading} renderContent={content} />
      </View>
    </DSBottomSheet>
  );
}

const styles = StyleSheet.create({
  body: { minHeight: 100, paddingVertical: 8 },
  workout: { gap: 12 },
  problem: { alignItems: 'center', gap: 12, paddingVertical: 16 },
});
