/*
 * Draws the question before a removal entirely from the panel's `removal` object. Both buttons
 * only call back into that object, so the dialog stays up until `open` changes there. A hindrance
 * blocks the confirm button, while a failed attempt leaves it usable for another try.
 */
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { CentredPanel } from '#/design/sheets/CentredPanel';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { ActionButton } from './ActionButton';
import type { Panel } from './usePanel';

/** Asks before a device is removed, and says why it can't be. */
export function RemovalDialog({ removal }: Pick<Panel, 'removal'>) {
  const theme = useXeltoTheme();
  // `hindrance` is also the last part of a translation key, so each of its values needs a text
  // under `nearby.removal`. The device may be absent, and its line is then empty.
  const { device, open, busy, failed, hindrance, confirm, cancel } = removal;
  const muted = [styles.text, { color: theme.textMuted }];
  const wrong = [styles.text, { color: theme.errorText }];
  // Hindrance and failure are tested separately and can show together. The first is live text, the
  // second an alert. While a removal runs, the confirm button shows it as loading and the cancel
  // button is disabled.
  return (
    <CentredPanel visible={open} onRequestClose={cancel}>
      <View style={styles.content}>
        <Heading style={styles.title}>{t('nearby.removal.title')}</Heading>
        <DataText style={{ color: theme.text, fontFamily: theme.fontBold }}>
          {device?.name}
        </DataText>
        <DataText style={muted}>{t('nearby.removal.text')}</DataText>
        <DataText style={muted}>{t('nearby.removal.pairing')}</DataText>
        {hindrance && (
          <DataText testID="nearby-forget-blocked" live style={wrong}>
            {t(`nearby.removal.${hindrance}`)}
          </DataText>
        )}
        {failed && (
          <DataText testID="nearby-forget-error" accessibilityRole="alert" style={wrong}>
            {t('nearby.removal.failed')}
          </DataText>
        )}
        <DSButton
          testID="nearby-forget-confirm"
          variant="danger"
          label={t('nearby.removal.confirm')}
          loading={busy}
          disabled={Boolean(hindrance)}
          onPress={confirm}
          style={styles.wide}
        />
        <ActionButton
          id="nearby-forget-cancel"
          label={t('nearby.removal.cancel')}
          secondary
          disabled={busy}
          onPress={cancel}
        />
      </View>
    </CentredPanel>
  );
}

const styles = StyleSheet.create({
  content: { gap: 12, padding: 20 },
  title: { fontSize: 18, lineHeight: 28 },
  text: { fontSize: 14, lineHeight: 24 },
  wide: { alignSelf: 'stretch' },
});
