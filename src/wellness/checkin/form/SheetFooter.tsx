/*
 * Draws the foot of the check-in sheet from its props alone, and keeps no state. A completed
 * check-in gets a button to return and perhaps one to edit; otherwise there is the main button,
 * with a round back button beside it where going back is possible. Below them come a close link
 * while pending, a note while sending, and the privacy line in every case.
 */
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { checkinMaterial } from './checkinMaterial';

interface SheetFooterProps {
  /** On graphite, where a question is. */
  dark: boolean;
  /**
   * Wins over `pending`: once this is true, the close link is gone and the return button closes
   * the sheet.
   */
  completed: boolean;
  pending: boolean;
  /**
   * Blocks going back and editing and puts the main button into its loading state. Closing stays
   * possible.
   */
  busy: boolean;
  /**
   * Has no effect while pending, when the back button is hidden anyway.
   */
  canGoBack: boolean;
  /**
   * Spread onto the button last, so a field added here would override a fixed prop of the same
   * name.
   */
  main: { label: string; disabled: boolean; onPress: () => void };
  onBack: () => void;
  onClose: () => void;
  /**
   * Without it the edit button is left out and the return button fills the row.
   */
  onEdit?: () => void;
}

export function SheetFooter({
  dark,
  completed,
  pending,
  busy,
  canGoBack,
  main,
  onBack,
  onClose,
  onEdit,
}: SheetFooterProps) {
  // Back points towards the start of the line, which is on the right in a right-to-left language.
  const { isRtl } = useLocale();
  const color = dark ? checkinMaterial.onGraphite : checkinMaterial.ink;
  // For the two small notes; the arrow and the close link use the stronger `color`.
  const quiet = dark ? checkinMaterial.graphiteMuted : checkinMaterial.muted;
  return (
    <View style={styles.footer}>
      {completed ? (
        <Row style={styles.row}>
          <DSButton
            theme="light"
            variant="secondary"
            label={t('dailyCheckin.experience.return')}
            onPress={onClose}
            style={styles.grow}
          />
          {onEdit && (
            <DSButton
              theme="light"
              variant="neutral"
              label={t('dailyCheckin.edit')}
              disabled={busy}
              onPress={onEdit}
              style={styles.grow}
            />
          )}
        </Row>
      ) : (
        <Row style={styles.row}>
          {canGoBack && !pending && (
            <PressTarget
              accessibilityLabel={t('dailyCheckin.experience.back')}
              disabled={busy}
              onPress={onBack}
              style={[styles.back, { borderColor: dark ? '#FFFFFF33' : checkinMaterial.border }]}
            >
              <Icon name={isRtl ? 'ion/arrow-forward' : 'ion/arrow-back'} size={20} color={color} />
            </PressTarget>
          )}
          <DSButton
            theme="light"
            variant="secondary"
            loading={busy}
            style={styles.grow}
            {...main}
          />
        </Row>
      )}
      {pending && !completed && (
        <PressTarget accessibilityLabel={t('dailyCheckin.close')} onPress={onClose}>
          <DataText style={[styles.link, { color }]}>{t('dailyCheckin.close')}</DataText>
        </PressTarget>
      )}
      {busy && (
        <DataText live style={[styles.note, { color: quiet }]}>
          {t('dailyCheckin.experience.sending')}
        </DataText>
      )}
      <DataText style={[styles.note, { color: quiet }]}>{t('dailyCheckin.privacy')}</DataText>
    </View>
  );
}

const styles = StyleSheet.create({
  footer: { paddingHorizontal: 20, paddingTop: 10, gap: 6 },
  row: { gap: 12 },
  grow: { flex: 1 },
  back: {
    width: 48,
    height: 48,
    borderRadius: 24,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
  link: { fontSize: 14, lineHeight: 22, textAlign: 'center', textDecorationLine: 'underline' },
  note: { fontSize: 11, lineHeight: 18, textAlign: 'center' },
});
