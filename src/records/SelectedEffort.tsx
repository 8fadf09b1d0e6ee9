/*
 * Shows the effort that is selected on the chart as a card, or a line of advice while none is
 * selected. It keeps no state of its own: the selection comes in from the parent, and closing the
 * card asks the parent to clear it.
 */
import { StyleSheet, View } from 'react-native';
import type { PeakRecord } from '#/backend/types';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useScreen } from '#/shell/navigation/useScreen';
import { routeDay } from '#/workout-model/days/dayInfo';
import { effortOfRecord, workoutOfRecord } from './effortOfRecord';
import type { RecordMetric } from './query/values';
import { RecordEffortCard } from './RecordEffortCard';
import { recordPlaces } from './recordRanking';

interface SelectedEffortProps {
  userId: number;
  metric: RecordMetric;
  records: readonly PeakRecord[];
  selected: PeakRecord | undefined;
  onClose: () => void;
}

/** The effort that was picked on the chart, or how to pick one. */
export function SelectedEffort({
  userId,
  metric,
  records,
  selected,
  onClose,
}: SelectedEffortProps) {
  const theme = useXeltoTheme();
  const { openWorkout } = useScreen<'records'>();
  // Two cases share this hint: with records it tells how to pick one, and with an empty list it
  // says that there are no efforts.
  if (!selected) {
    const some = records.length > 0;
    return (
      <Row style={styles.hint}>
        <Icon
          name={some ? 'ion/hand-left-outline' : 'ion/analytics-outline'}
          size={18}
          color={theme.textMuted}
        />
        <ChartText kind="smallLoose" tone="muted" style={styles.hintText}>
          {t(some ? 'records.tapHint' : 'records.noEfforts')}
        </ChartText>
      </Row>
    );
  }
  // Undefined where the record has no positive workout id or no day. The card then gets undefined
  // for `onOpenWorkout` and not a function that would lead nowhere.
  const workout = workoutOfRecord(selected);
  // The place comes from ranking the whole list that was passed in, so it holds within the current
  // filters. A record that has no place there gets a rank of null in `effortOfRecord`.
  return (
    <View style={styles.section}>
      <Row style={styles.head}>
        <Heading style={styles.title}>{t('records.selected')}</Heading>
        <PressTarget accessibilityLabel={t('records.closeEffort')} onPress={onClose}>
          <Icon name="ion/close" size={20} color={theme.textMuted} />
        </PressTarget>
      </Row>
      <RecordEffortCard
        key={selected.id}
        {...effortOfRecord(selected, metric, recordPlaces(records, metric).get(selected.id))}
        highlighted
        onOpenWorkout={
          workout &&
          (() => openWorkout({ id: workout.id, ...routeDay(workout.day), userId, from: 'records' }))
        }
      />
    </View>
  );
}

const styles = StyleSheet.create({
  hint: { alignItems: 'center', justifyContent: 'center', gap: 8, paddingVertical: 8 },
  hintText: { flexShrink: 1 },
  section: { gap: 4 },
  head: { alignItems: 'center', justifyContent: 'space-between' },
  title: { fontSize: 16, lineHeight: 26 },
});
