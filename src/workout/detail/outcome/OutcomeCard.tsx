import { StyleSheet } from 'react-native';
import { sameId } from '#/backend/store/ids';
import type { WorkoutRecord } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { roundTo, serverNumber } from '#/workout-model/numbers';
import { workoutOutcomeLabelKey, workoutOutcomeState } from '#/workout-model/outcomes/outcome';
import { activityName } from './ActivityChoice';

interface OutcomeCardProps {
  workout: WorkoutRecord;
  /** Missing for whoever may only look. */
  onEdit: (() => void) | undefined;
  onOpenActivity?: (activityId: number) => void;
}

/** What is known of a workout's outcome, and the way to say more. */
export function OutcomeCard({ workout, onEdit, onOpenActivity }: OutcomeCardProps) {
  const theme = useXeltoTheme();
  const report = workout.athlete_outcome;
  const { partial, missingActivity } = workoutOutcomeState(workout);
  const badge = workoutOutcomeLabelKey(workout);
  const linked = report?.linked_activity;
  const numbers = manualNumbers(workout);
  const quiet = [styles.text, { color: theme.textMuted }];
  return (
    <NeumorphicSurface radius={22} style={styles.card} innerStyle={styles.content}>
      {onEdit && (
        <DSButton
          variant="glass"
          label={t(report ? 'workoutOutcome.edit' : 'workoutOutcome.title')}
          onPress={onEdit}
          style={styles.wide}
        />
      )}
      {badge && (
        <DataText kind="title" bold>
          {[t(badge), partial && t('workoutOutcome.partial')].filter(Boolean).join(' · ')}
        </DataText>
      )}
      {numbers !== '' && <DataText style={quiet}>{numbers}</DataText>}
      {!!report?.note && (
        <DataText numberOfLines={3} style={[styles.text, { color: theme.text }]}>
          {report.note}
        </DataText>
      )}
      {missingActivity && <DataText style={quiet}>{t('workoutOutcome.missingActivity')}</DataText>}
      {linked && <DataText style={quiet}>{activityName(linked)}</DataText>}
      {linked && onOpenActivity && !sameId(linked.id, workout.id) && (
        <DSButton
          variant="ghost"
          size="sm"
          label={t('workoutOutcome.viewActivity')}
          onPress={() => onOpenActivity(linked.id)}
        />
      )}
    </NeumorphicSurface>
  );
}

/** The numbers of a report that was entered by hand, in one line. */
function manualNumbers({ athlete_outcome: report }: Partial<WorkoutRecord>): string {
  if (report?.method !== 'manual') return '';
  const seconds = serverNumber(report.duration_seconds);
  const load = serverNumber(report.tss_actual);
  const effort = serverNumber(report.rpe);
  return [
    seconds !== null && `${t('workoutOutcome.duration')}: ${roundTo(seconds / 60, 2)}`,
    load !== null && `${t('actualEntry.load')}: ${load}`,
    effort !== null && `RPE ${effort}`,
  ]
    .filter(Boolean)
    .join(' · ');
}

const styles = StyleSheet.create({
  card: { alignSelf: 'stretch' },
  content: { gap: 8, padding: 16 },
  text: { fontSize: 13, lineHeight: 21 },
  wide: { alignSelf: 'stretch' },
});
