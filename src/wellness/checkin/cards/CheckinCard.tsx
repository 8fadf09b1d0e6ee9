/*
 * Draws today's check-in as a card with a pressable head, a summary once there is a record, and a
 * link to the history. Everything shown is derived from the check-in state passed in; the card
 * keeps none of its own. The head's subtitle and its action word are worked out separately, so
 * each can speak of a different part of that state.
 */
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { NeuRaisedSurface } from '#/design/surfaces/NeuRaisedSurface';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import type { DailyCheckinState } from '../types';
import { CheckinSummary, statusText } from './CheckinSummary';

interface CheckinCardProps {
  checkin: DailyCheckinState;
  onHistory: () => void;
}

/** Today's check-in on a card of its own. */
export function CheckinCard({ checkin, onHistory }: CheckinCardProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  // With neither a day nor an error the day is still loading, and the head is disabled. An error
  // enables it again, so that pressing it can serve as a retry.
  const { today, error } = checkin;
  const record = today?.checkin;
  return (
    <NeuRaisedSurface style={styles.card}>
      <View style={styles.content}>
        <PressTarget
          accessibilityLabel={t('dailyCheckin.title')}
          value={[subtitleOf(checkin), t(`dailyCheckin.${actionOf(checkin)}`)]}
          disabled={!today && !error}
          onPress={() => void checkin.open()}
          style={[row, styles.head]}
        >
          <Icon
            name={record ? 'ion/checkmark-circle-outline' : 'ion/pulse-outline'}
            size={24}
            color={theme.accentText}
          />
          <View style={styles.words}>
            <DataText kind="title" bold>
              {t('dailyCheckin.title')}
            </DataText>
            <DataText kind="mediumTight" tone="muted">
              {subtitleOf(checkin)}
            </DataText>
          </View>
          <DataText kind="mediumTight" tone="accent" bold>
            {t(`dailyCheckin.${actionOf(checkin)}`)}
          </DataText>
        </PressTarget>
        {record && <CheckinSummary record={record} />}
        <PressTarget
          accessibilityRole="link"
          accessibilityLabel={t('dailyCheckin.history')}
          onPress={onHistory}
        >
          <DataText kind="mediumTight" tone="accent">
            {t('dailyCheckin.history')}
          </DataText>
        </PressTarget>
      </View>
    </NeuRaisedSurface>
  );
}

/**
 * The order decides what wins: answers still waiting to be sent come before a refusal, and both
 * before the saved status. Any other error is named only when there is no record to show. A day
 * without a record plus such an error reads 'unavailable'.
 */
function subtitleOf({ today, dayPending, error }: DailyCheckinState): string {
  if (dayPending) return t('dailyCheckin.pending');
  if (error === 'invalid') return t('dailyCheckin.errors.invalid');
  if (today?.checkin) return statusText(today.checkin);
  return t(error ? 'dailyCheckin.unavailable' : 'dailyCheckin.subtitle');
}

/**
 * Looks at the day before the error, so a failed refresh still leaves 'edit' or 'start' on a day
 * that is known. Only without a day does an error turn the word into 'retry'.
 */
function actionOf({ today, error }: DailyCheckinState): KeyBelow<'dailyCheckin'> {
  if (today) return today.checkin ? 'edit' : 'start';
  return error ? 'retry' : 'loading';
}

const styles = StyleSheet.create({
  card: { padding: 16 },
  content: { gap: 12 },
  head: { alignItems: 'center', justifyContent: 'flex-start', gap: 12 },
  words: { flex: 1, minWidth: 0 },
});
