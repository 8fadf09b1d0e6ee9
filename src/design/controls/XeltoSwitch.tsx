import { Platform, type StyleProp, StyleSheet, Switch, View, type ViewStyle } from 'react-native';
import { PressTarget } from '../motion/PressTarget';
import { DataText } from '../text/DataText';
import { accentColor } from '../theme/accents';
import { useXeltoTheme } from '../theme/provider';
import { type ThemeName, xeltoFonts } from '../theme/tokens';

interface XeltoSwitchProps {
  value: boolean;
  onValueChange: (value: boolean) => void;
  label?: string;
  /** More about it, for screen readers. */
  hint?: string;
  disabled?: boolean;
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

/** On and off, with the switch at the left in every language. */
export function XeltoSwitch({
  value,
  onValueChange,
  label,
  hint,
  disabled = false,
  theme: themeName,
  style,
}: XeltoSwitchProps) {
  const theme = useXeltoTheme(themeName);
  const dark = theme.name === 'dark';
  const knobOn = dark ? theme.onAccent : theme.inverseText;
  // A knob as dark as its track would look as if it couldn't be used.
  const knobOff = dark ? theme.textDisabled : theme.surfaceRaised;
  // Browsers take the two colours of the knob apart.
  const knob =
    Platform.OS === 'web'
      ? { thumbColor: knobOff, activeThumbColor: knobOn }
      : { thumbColor: value ? knobOn : knobOff };
  return (
    <View style={[styles.row, disabled && styles.disabled, style]}>
      <Switch
        accessibilityLabel={label}
        accessibilityHint={hint}
        disabled={disabled}
        value={value}
        onValueChange={onValueChange}
        trackColor={{
          false: theme.surfaceSunken,
          true: accentColor('pink', 'main', theme.name),
        }}
        ios_backgroundColor={theme.surfaceSunken}
        {...knob}
      />
      {label && (
        // The switch itself is low and says the same.
        <PressTarget
          aria-hidden
          tabIndex={-1}
          disabled={disabled}
          onPress={() => onValueChange(!value)}
          style={styles.label}
        >
          <DataText style={[styles.text, { color: theme.text }]}>{label}</DataText>
        </PressTarget>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 48 },
  disabled: { opacity: 0.5 },
  label: { flex: 1, alignItems: 'stretch' },
  text: { fontFamily: xeltoFonts.bold, fontSize: 14 },
});
