/*
 * Offers today's check-in as a single row with a button, and draws nothing when there is no reason
 * to ask. It reads the shared check-in state and hands the press back to its open action.
 */
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import type { DailyCheckinState } from '../types';

/** Above today in the calendar, for whoever has put the check-in off. */
export function CheckinRow({ checkin }: { checkin: DailyCheckinState }) {
  // Hooks have to run before the early return below, so that their order is the same on each
  // render.
  const theme = useXeltoTheme();
  const { today, error, busy } = checkin;
  // The row appears only after the prompt was dismissed, and goes as soon as the form is visible,
  // the day has a record, or answers for it are waiting to be sent.
  if (!checkin.promptDismissed || checkin.visible || today?.checkin || checkin.dayPending) {
    return null;
  }
  return (
    <Row testID="calendar-today-checkin-cta" style={styles.row}>
      <View style={[styles.badge, { backgroundColor: theme.surfaceRaised }]}>
        <Icon name="ion/pulse-outline" size={18} color={theme.accentText} />
      </View>
      <DataText kind="mediumTight" bold style={styles.title}>
        {t('dailyCheckin.entry.headline')}
      </DataText>
      <DSButton
        variant="secondary"
        size="sm"
        label={t(error ? 'dailyCheckin.retry' : 'dailyCheckin.start')}
        disabled={busy || (!today && !error)}
        onPress={() => void checkin.open()}
        style={styles.button}
      />
    </Row>
  );
}

const styles = StyleSheet.create({
  row: { gap: 10, paddingVertical: 8 },
  badge: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
  },
  title: { flex: 1, minWidth: 0 },
  button: { width: 108 },
});
