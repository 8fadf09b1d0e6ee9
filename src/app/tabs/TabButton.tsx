import { StyleSheet, View } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import type { BottomNavigationColors } from './bottomNavigationColors';

interface TabButtonProps {
  label: string;
  /** What is written under the icon, where the label is too long for that. */
  caption?: string;
  icon: IconName;
  colors: BottomNavigationColors;
  iconColor?: string;
  /** Left out for a button that opens a screen instead of a tab. */
  selected?: boolean;
  /** Dimmed, but it still answers a press. */
  locked?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

/** As far as large text may grow: the bar keeps its height. */
const GROWTH = 1.25;

export function TabButton({
  label,
  caption = label,
  icon,
  colors,
  iconColor,
  selected,
  locked = false,
  disabled = false,
  onPress,
}: TabButtonProps) {
  const { fontRegular } = useXeltoTheme();
  const color = selected ? colors.selectedForeground : colors.foreground;
  return (
    <PressTarget
      accessibilityLabel={label}
      selected={selected}
      locked={locked}
      disabled={disabled}
      onPress={onPress}
      style={[
        styles.button,
        selected && { backgroundColor: colors.selectedBackground },
        (locked || disabled) && styles.dimmed,
      ]}
    >
      <View style={styles.glyph}>
        <Icon name={icon} size={22} color={iconColor ?? color} style={styles.icon} />
      </View>
      <DataText
        numberOfLines={1}
        maxFontSizeMultiplier={GROWTH}
        adjustsFontSizeToFit
        minimumFontScale={0.8}
        style={[styles.label, { color, fontFamily: fontRegular }]}
      >
        {caption}
      </DataText>
      {selected && <View style={[styles.marker, { backgroundColor: colors.marker }]} />}
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  button: {
    flex: 1,
    height: '100%',
    paddingBottom: 8,
    borderRadius: 16,
  },
  dimmed: { opacity: 0.4 },
  glyph: { width: 28, height: 28, alignItems: 'center', justifyContent: 'center' },
  icon: { lineHeight: 26 },
  label: { maxWidth: '100%', fontSize: 11, lineHeight: 16, textAlign: 'center' },
  marker: { position: 'absolute', bottom: 4, width: 6, height: 6, borderRadius: 3 },
});
