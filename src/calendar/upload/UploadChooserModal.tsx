import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DialogSurface } from '#/design/sheets/DialogSurface';
import { ModalBase } from '#/design/sheets/ModalBase';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';

interface UploadChooserModalProps {
  visible: boolean;
  onClose: () => void;
  onPickFile: () => void;
}

/** Asks where the workout to add comes from. */
export function UploadChooserModal({ visible, onClose, onPickFile }: UploadChooserModalProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const muted = [styles.text, { color: theme.textMuted }];
  const bold = { color: theme.text, fontFamily: theme.fontBold };
  return (
    <ModalBase visible={visible} onRequestClose={onClose}>
      <DialogSurface title={t('native.n757402d5cd03')}>
        <DataText style={muted}>{t('native.n717538dd6165')}</DataText>
        <PressTarget
          onPress={onPickFile}
          style={({ pressed }) => [
            styles.option,
            row,
            { backgroundColor: pressed ? theme.surface : theme.control },
          ]}
        >
          <Icon name="ion/document-outline" size={24} color={theme.accentText} />
          <View style={styles.words}>
            <DataText style={[styles.label, bold]}>{t('native.nf6209900841e')}</DataText>
            <DataText style={muted}>{t('native.n6bdfea681906')}</DataText>
          </View>
        </PressTarget>
        <DSButton variant="ghost" label={t('native.n8d4525dba8b6')} onPress={onClose} />
      </DialogSurface>
    </ModalBase>
  );
}

const styles = StyleSheet.create({
  text: { fontSize: 12, lineHeight: 19 },
  option: { gap: 12, padding: 14, marginTop: 6, borderRadius: 18 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  label: { fontSize: 14 },
});
