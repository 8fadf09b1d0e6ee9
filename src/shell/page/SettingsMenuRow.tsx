import { useId } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { IconTile } from './IconTile';

interface SettingsMenuRowProps {
  label: string;
  description?: string;
  icon: IconName;
  iconColor?: string;
  /** Where it says more than the label. */
  accessibilityLabel?: string;
  onPress?: () => void;
  /** At work, and deaf to presses meanwhile. */
  busy?: boolean;
  last?: boolean;
  hideChevron?: boolean;
}

/** One row of a settings card, read from the icon towards the arrow. */
export function SettingsMenuRow({
  label,
  description,
  icon,
  iconColor,
  accessibilityLabel = label,
  onPress,
  busy = false,
  last = false,
  hideChevron = false,
}: SettingsMenuRowProps) {
  const theme = useXeltoTheme();
  const descriptionId = useId();
  const { row, chevronForwardIcon } = useAppLayout();
  return (
    <View style={!last && [styles.line, { borderBottomColor: theme.hairline }]}>
      <PressTarget
        accessibilityLabel={accessibilityLabel}
        accessibilityHint={description}
        // Browsers know no hints.
        aria-describedby={description && descriptionId}
        disabled={!onPress}
        busy={busy}
        onPress={onPress}
        style={({ pressed }) => [styles.row, row, { opacity: pressed || busy ? 0.76 : 1 }]}
      >
        <IconTile icon={icon} color={iconColor} />
        <View style={styles.texts}>
          <DataText kind="title" bold>
            {label}
          </DataText>
          {description ? (
            <DataText id={descriptionId} kind="small" tone="subtle">
              {description}
            </DataText>
          ) : null}
        </View>
        {busy && <NmActivityIndicator size="small" color={theme.accentText} />}
        {onPress && !hideChevron && !busy ? (
          <Icon name={`ion/${chevronForwardIcon}`} size={18} color={theme.textSubtle} />
        ) : null}
      </PressTarget>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { borderBottomWidth: StyleSheet.hairlineWidth },
  row: { alignSelf: 'stretch', minHeight: 72, gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
  texts: { flex: 1, gap: 2 },
});
