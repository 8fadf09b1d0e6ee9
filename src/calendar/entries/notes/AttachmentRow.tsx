import { StyleSheet } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';

interface AttachmentRowProps {
  name: string | null | undefined;
  onOpen: () => void;
  /** Offers to take the file away. */
  onRemove?: () => void;
}

export function AttachmentRow({ name: given, onOpen, onRemove }: AttachmentRowProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const name = given || MISSING;
  return (
    <Row style={styles.row}>
      <PressTarget onPress={onOpen} style={[styles.file, row]}>
        <Icon name="ion/document-outline" size={20} color={theme.textMuted} />
        <DataText kind="large" style={styles.name}>
          {name}
        </DataText>
      </PressTarget>
      {onRemove && (
        <PressTarget
          accessibilityLabel={`${t('common.delete')} ${name}`}
          onPress={onRemove}
          style={styles.remove}
        >
          <Icon name="ion/close" size={20} color={theme.textMuted} />
        </PressTarget>
      )}
    </Row>
  );
}

const styles = StyleSheet.create({
  // The cross stands where the lines above end, and its touch area reaches beyond.
  remove: { marginHorizontal: -14 },
  row: { alignSelf: 'stretch' },
  file: { flex: 1, minWidth: 0, gap: 8, justifyContent: 'flex-start' },
  name: { flex: 1, minWidth: 0 },
});
