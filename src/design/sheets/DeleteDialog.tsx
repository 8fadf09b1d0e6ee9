import { StyleSheet, View } from 'react-native';
import { t } from '#/locale/translate';
import { DSButton } from '../controls/DSButton';
import { useAppLayout } from '../layout';
import { DataText } from '../text/DataText';
import { useXeltoTheme } from '../theme/provider';
import { ModalBase } from './ModalBase';

interface DeleteDialogProps {
  visible: boolean;
  title: string;
  question: string;
  /** The button that deletes. */
  yes: string;
  /** While the deletion runs, the dialog stays and can't be answered again. */
  busy?: boolean;
  onConfirm: () => void;
  onClose: () => void;
}

/** Asks before something is deleted. */
export function DeleteDialog({
  visible,
  title,
  question,
  yes,
  busy = false,
  onConfirm,
  onClose,
}: DeleteDialogProps) {
  const theme = useXeltoTheme();
  const { row, textAlign } = useAppLayout();
  return (
    <ModalBase visible={visible} onRequestClose={busy ? undefined : onClose}>
      <View style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
        <DataText
          accessibilityRole="header"
          style={[styles.title, { textAlign, color: theme.text, fontFamily: theme.fontBold }]}
        >
          {title}
        </DataText>
        <DataText style={[styles.text, { textAlign, color: theme.textMuted }]}>{question}</DataText>
        <View style={[styles.buttons, row]}>
          <DSButton
            variant="ghost"
            label={t('native.n5f5c4c72bddd')}
            disabled={busy}
            onPress={onClose}
          />
          <DSButton variant="danger" label={yes} loading={busy} onPress={onConfirm} />
        </View>
      </View>
    </ModalBase>
  );
}

const styles = StyleSheet.create({
  card: { alignSelf: 'stretch', gap: 12, padding: 20, borderRadius: 24 },
  title: { fontSize: 18 },
  text: { fontSize: 14, lineHeight: 22 },
  buttons: { justifyContent: 'flex-end', gap: 12, marginTop: 8 },
});
