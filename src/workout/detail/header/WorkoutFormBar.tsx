import { StyleSheet, View } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { wayOut } from '#/design/motion/waysOut';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import type { ThemeName } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { workoutEditorTheme } from '../../planning/editorTheme';

export interface WorkoutFormBarProps {
  title?: string;
  /** The bar lies over a picture. */
  overArtwork?: boolean;
  themeMode?: ThemeName;
  onClose?: () => void;
  saveLabel?: string;
  onSave?: () => void;
  saveLoading?: boolean;
  saveDisabled?: boolean;
}

/** The bar of a workout that is being written. */
export function WorkoutFormBar({
  title,
  overArtwork = false,
  themeMode,
  onClose,
  saveLabel,
  onSave,
  saveLoading = false,
  saveDisabled = false,
}: WorkoutFormBarProps) {
  const theme = workoutEditorTheme(useXeltoTheme(themeMode));
  return (
    <Row
      style={[
        styles.bar,
        !overArtwork && [
          styles.ruled,
          { backgroundColor: theme.surface, borderBottomColor: theme.hairline },
        ],
      ]}
    >
      <PressTarget
        ref={wayOut}
        accessibilityLabel={t('native.n313cbecb4dd3')}
        onPress={onClose}
        style={({ pressed }) => [
          styles.close,
          { backgroundColor: theme.surfaceRaised, opacity: pressed ? 0.65 : 1 },
        ]}
      >
        <Icon name="ion/close" size={22} color={theme.text} />
      </PressTarget>
      <Heading ofScreen numberOfLines={2} style={styles.title}>
        {title ?? ''}
      </Heading>
      {onSave ? (
        <PressTarget
          accessibilityLabel={saveLabel}
          disabled={saveDisabled}
          busy={saveLoading}
          onPress={onSave}
          style={[
            styles.save,
            { backgroundColor: theme.accent },
            (saveDisabled || saveLoading) && styles.dimmed,
          ]}
        >
          {saveLoading ? (
            <NmActivityIndicator color={theme.onAccent} />
          ) : (
            <DataText
              numberOfLines={1}
              adjustsFontSizeToFit
              minimumFontScale={0.7}
              style={[styles.label, { color: theme.onAccent, fontFamily: theme.fontBold }]}
            >
              {saveLabel}
            </DataText>
          )}
        </PressTarget>
      ) : (
        <View style={styles.close} />
      )}
    </Row>
  );
}

const styles = StyleSheet.create({
  bar: { minHeight: 68, gap: 12, paddingHorizontal: 14, paddingVertical: 8 },
  ruled: { borderBottomWidth: 1 },
  close: { width: 44, height: 44, minWidth: 44, minHeight: 44 },
  title: { flex: 1, fontSize: 17, lineHeight: 25, textAlign: 'center' },
  save: { maxWidth: 132, minHeight: 44, paddingHorizontal: 18 },
  label: { fontSize: 14, textAlign: 'center' },
  dimmed: { opacity: 0.6 },
});
