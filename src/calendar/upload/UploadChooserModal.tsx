import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DialogSurface } from '#/design/sheets/DialogSurface';
import { ModalBase } from '#/design/sheets/ModalBase';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { hasUsbStorage } from '#/devices/usb/usbBridge';
import { t } from '#/locale/translate';

interface UploadChooserModalProps {
  visible: boolean;
  deviceConnected: boolean;
  onClose: () => void;
  onPickFile: () => void;
  onDeviceSync: () => void;
}

/** Asks where the workout to add comes from. */
export function UploadChooserModal({
  visible,
  deviceConnected,
  onClose,
  onPickFile,
  onDeviceSync,
}: UploadChooserModalProps) {
  return (
    <ModalBase visible={visible} onRequestClose={onClose}>
      <DialogSurface title={t('native.n757402d5cd03')}>
        <DataText kind="small" tone="muted">
          {t('native.n717538dd6165')}
        </DataText>
        <Option
          icon="ion/document-outline"
          label={t('native.nf6209900841e')}
          hint={t('native.n6bdfea681906')}
          onPress={onPickFile}
        />
        {hasUsbStorage() && (
          <Option
            icon="ion/flash-outline"
            label={t('native.n31fdc362cc68')}
            badge={t('native.nef1a86f26bea')}
            hint={t(deviceConnected ? 'native.n646376ffece3' : 'native.n6ce3f71627fd')}
            highlighted={deviceConnected}
            onPress={onDeviceSync}
          />
        )}
        <DSButton variant="ghost" label={t('native.n8d4525dba8b6')} onPress={onClose} />
      </DialogSurface>
    </ModalBase>
  );
}

interface OptionProps {
  icon: IconName;
  label: string;
  badge?: string;
  hint: string;
  highlighted?: boolean;
  onPress: () => void;
}

function Option({ icon, label, badge, hint, highlighted, onPress }: OptionProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const bold = { fontFamily: theme.fontBold };
  const atRest = highlighted ? theme.accentSoft : theme.control;
  return (
    <PressTarget
      onPress={onPress}
      style={({ pressed }) => [
        styles.option,
        row,
        { backgroundColor: pressed ? theme.surface : atRest },
        highlighted && { borderColor: theme.accentText },
      ]}
    >
      <Icon name={icon} size={24} color={theme.accentText} />
      <View style={styles.words}>
        <Row style={styles.title}>
          <DataText style={[styles.label, bold, { color: theme.text }]}>{label}</DataText>
          {badge && (
            <DataText
              style={[
                styles.badge,
                bold,
                { color: theme.accentText, backgroundColor: theme.accentSoft },
              ]}
            >
              {badge}
            </DataText>
          )}
        </Row>
        <DataText kind="small" tone="muted">
          {hint}
        </DataText>
      </View>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  option: {
    gap: 12,
    padding: 13,
    marginTop: 6,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: 18,
  },
  words: { flex: 1, minWidth: 0, gap: 2 },
  title: { flexWrap: 'wrap', gap: 8 },
  label: { fontSize: 14 },
  badge: {
    paddingHorizontal: 8,
    borderRadius: 999,
    fontSize: 11,
    lineHeight: 19,
    overflow: 'hidden',
  },
});
