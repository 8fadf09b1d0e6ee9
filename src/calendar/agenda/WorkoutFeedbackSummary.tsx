import { StyleSheet, Text, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { t } from '#/locale/translate';
import {
  parseWorkoutFeeling,
  parseWorkoutRpe,
  WORKOUT_FEELING_EMOJIS,
  WORKOUT_FEELING_LABEL_KEYS,
} from '#/workout-model/outcomes/feeling';

interface Feedback {
  /** As the server sends them. */
  feeling?: unknown;
  rpe?: unknown;
}

/** How the workout felt, in words; empty when nobody said. */
export function workoutFeedbackLabel({ feeling, rpe }: Feedback): string {
  const felt = parseWorkoutFeeling(feeling);
  const effort = parseWorkoutRpe(rpe);
  const key = felt !== null && WORKOUT_FEELING_LABEL_KEYS[felt - 1];
  return [key && t(key), effort !== null && `RPE ${effort}`].filter(Boolean).join('، ');
}

/** The feeling's face and the effort, on one line. */
export function WorkoutFeedbackSummary({ feeling, rpe, color }: Feedback & { color: string }) {
  const { row } = useAppLayout();
  const felt = parseWorkoutFeeling(feeling);
  const effort = parseWorkoutRpe(rpe);
  if (felt === null && effort === null) return null;
  const effortText = `RPE ${workoutDigits(effort ?? '')}`;
  return (
    <View testID="workout-feedback-summary" style={[styles.line, row]}>
      {felt !== null && <Text style={styles.face}>{WORKOUT_FEELING_EMOJIS[felt - 1]}</Text>}
      {effort !== null && <DataText style={[styles.effort, { color }]}>{effortText}</DataText>}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { minHeight: 16, alignItems: 'center', gap: 5 },
  face: { fontSize: 13, lineHeight: 16 },
  effort: { fontSize: 10, fontWeight: '700', writingDirection: 'ltr' },
});
