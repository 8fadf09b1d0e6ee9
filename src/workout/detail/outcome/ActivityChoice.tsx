import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Id, WorkoutRecord } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { compactDayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useAppReturn } from '#/shell/requests/useSignals';
import { positiveNumber } from '#/workout-model/numbers';
import { useActivities } from './useActivities';
import type { OutcomeApi } from './useOutcomeReport';

interface ActivityChoiceProps {
  api: OutcomeApi;
  workoutId: Id;
  /** Counts the uploads, after each of which the list may have grown. */
  uploads: number;
  disabled: boolean;
  onChoose: (activityId: number) => void;
}

/** Finds the recorded activity that a workout became. */
export function ActivityChoice({
  api,
  workoutId,
  uploads,
  disabled,
  onChoose,
}: ActivityChoiceProps) {
  const theme = useXeltoTheme();
  const [text, setText] = useState('');
  const [retries, setRetries] = useState(0);
  const { state, activities } = useActivities(api, workoutId, text, uploads + retries);
  const retry = () => setRetries((count) => count + 1);
  useAppReturn(() => {
    if (state === 'failed') retry();
  });
  const line = [styles.line, { color: theme.textMuted }];
  return (
    <View style={styles.column}>
      <DataText style={[styles.line, { color: theme.text }]}>
        {t('workoutOutcome.chooseActivity')}
      </DataText>
      <DSInput
        losesNothing
        accessibilityLabel={t('workoutOutcome.search')}
        placeholder={t('workoutOutcome.search')}
        value={text}
        onChangeText={setText}
      />
      {state === 'loading' && <DataText style={line}>{t('common.loading')}</DataText>}
      {state === 'failed' && (
        <>
          <DataText accessibilityRole="alert" style={[styles.line, { color: theme.errorText }]}>
            {t('workoutOutcome.loadError')}
          </DataText>
          <DSButton variant="ghost" label={t('workoutOutcome.retry')} onPress={retry} />
        </>
      )}
      {state === 'done' &&
        activities.map((activity) => (
          <DSButton
            key={activity.id}
            variant="glass"
            label={activityLabel(activity)}
            disabled={disabled}
            onPress={() => onChoose(activity.id)}
            style={styles.wide}
          />
        ))}
      {state === 'done' && activities.length === 0 && (
        <DataText style={line}>{t('workoutOutcome.empty')}</DataText>
      )}
    </View>
  );
}

/** What happened on which day, as the card names it too. */
export const activityName = ({ title, workout_day }: Partial<WorkoutRecord>): string =>
  [title, compactDayText(workout_day)].filter(Boolean).join(' · ');

function activityLabel(activity: WorkoutRecord): string {
  const seconds = positiveNumber(activity.total_time);
  const minutes = seconds && `${Math.round(seconds / 60)} ${t('manualEntry.minutes')}`;
  return [t('workoutOutcome.link'), activityName(activity), minutes].filter(Boolean).join(' · ');
}

const styles = StyleSheet.create({
  column: { gap: 12 },
  line: { fontSize: 13, lineHeight: 21 },
  wide: { alignSelf: 'stretch' },
});
