import { Platform, StyleSheet, type ViewStyle } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';

interface UndoBarProps {
  /** Says that steps were removed; any other change is taken back without a word. */
  removed: boolean;
  onUndo: () => void;
}

/** Takes the last change back, and then the one before it. */
export function UndoBar({ removed, onUndo }: UndoBarProps) {
  const theme = useXeltoTheme();
  return (
    <Row
      style={[
        styles.bar,
        removed && [styles.told, inSight, { backgroundColor: theme.surfaceRaised }],
      ]}
    >
      {removed && (
        <DataText live style={{ color: theme.text }}>
          {t('auditFixes.stepDeleted')}
        </DataText>
      )}
      <DSButton
        variant="ghost"
        size="sm"
        icon={<Icon name="ion/arrow-undo-outline" size={17} color={theme.text} />}
        label={t('auditFixes.undo')}
        onPress={onUndo}
      />
    </Row>
  );
}

/** The removed step may have stood far above; only browsers can hold the bar in the window. */
const inSight = (
  Platform.OS === 'web' ? { position: 'sticky', bottom: 8, zIndex: 1 } : undefined
) as ViewStyle | undefined;

const styles = StyleSheet.create({
  bar: { justifyContent: 'center' },
  told: { justifyContent: 'space-between', paddingHorizontal: 14, borderRadius: 14 },
});
