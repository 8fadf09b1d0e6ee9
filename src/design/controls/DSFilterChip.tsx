/*
 * Draws a chip that is on or off, in one of two looks. Each look is a function from theme and
 * state to a text colour and a box style, so the component itself only picks one and lays out the
 * dot, the label and the marker. Whether the chip is active is up to the caller; a press is only
 * reported.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useAppLayout } from '../layout';
import { PressTarget } from '../motion/PressTarget';
import { DataText } from '../text/DataText';
import { dsIndicatorMetrics } from '../theme/designTokens';
import { useXeltoTheme } from '../theme/provider';
import type { ThemeName, XeltoTheme } from '../theme/tokens';
import { DSSelectionMarker } from './DSSelectionMarker';
import { selectionTabColors } from './selectionColors';

interface DSFilterChipProps {
  label: string;
  active?: boolean;
  onPress?: () => void;
  disabled?: boolean;
  /** A dot before the label. */
  toneColor?: string;
  appearance?: 'filter' | 'selection';
  /** "radio" where another choice takes the place of this one. */
  accessibilityRole?: 'checkbox' | 'radio';
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

/**
 * The text colour is settled once for each drawing, while the box is a function because the press
 * target asks for its style with the current press state.
 */
interface ChipLook {
  color: string;
  box: (pressed: boolean) => ViewStyle;
}

/**
 * Disabled wins over pressed in the opacity and over active in the text colour, but the border and
 * background still show whether the chip is active.
 */
function filterLook(theme: XeltoTheme, active: boolean, disabled: boolean): ChipLook {
  const atRest = active ? theme.accentText : theme.textMuted;
  return {
    color: disabled ? theme.textDisabled : atRest,
    box: (pressed) => ({
      borderRadius: 14,
      borderColor: active ? theme.accentBorder : theme.hairline,
      backgroundColor: active ? theme.accentSoft : theme.control,
      opacity: disabled ? 0.45 : pressed ? 0.75 : 1,
    }),
  };
}

/**
 * An active chip stays at full opacity even when disabled, so the current choice remains readable;
 * only an inactive one is dimmed to 0.45.
 */
function selectionLook(theme: XeltoTheme, active: boolean, disabled: boolean): ChipLook {
  const colors = selectionTabColors(theme.name === 'dark');
  const atRest = active ? colors.selectedBackground : 'transparent';
  // Pressing changes the background here, where the filter look changes the opacity.
  const down = active ? colors.selectedPressed : colors.pressed;
  return {
    color: active ? colors.selectedForeground : colors.foreground,
    box: (pressed) => ({
      borderRadius: 8,
      borderColor: active ? colors.selectedBackground : colors.border,
      backgroundColor: pressed ? down : atRest,
      outlineColor: active ? colors.indicator : theme.accentText,
      opacity: disabled && !active ? 0.45 : 1,
    }),
  };
}

/** Switches one filter or one choice on and off. */
export function DSFilterChip({
  label,
  active = false,
  onPress,
  disabled = false,
  toneColor,
  appearance = 'filter',
  accessibilityRole = 'checkbox',
  theme: themeName,
  style,
}: DSFilterChipProps) {
  const theme = useXeltoTheme(themeName);
  const filter = appearance === 'filter';
  // Both functions take the same arguments and return the same shape, so a further look needs no
  // change in the markup below.
  const { color, box } = (filter ? filterLook : selectionLook)(theme, active, disabled);
  const { row } = useAppLayout();
  // The tick is part of the visible text of an active filter, so the plain label is given for
  // assistive technology, which learns the state from the checked value instead. The caller's
  // style comes last and can override the box.
  return (
    <PressTarget
      accessibilityRole={accessibilityRole}
      accessibilityLabel={label}
      checked={active}
      disabled={disabled}
      onPress={() => onPress?.()}
      style={({ pressed }) => [styles.chip, row, box(pressed), style]}
    >
      {toneColor && <View aria-hidden style={[styles.dot, { backgroundColor: toneColor }]} />}
      <DataText
        style={[styles.label, filter && styles.centred, { color, fontFamily: theme.fontBold }]}
      >
        {filter && active ? `✓  ${label}` : label}
      </DataText>
      {!filter && <DSSelectionMarker selected={active} dark={theme.name === 'dark'} />}
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  chip: {
    maxWidth: '100%',
    gap: 6,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderWidth: 1,
  },
  dot: {
    width: dsIndicatorMetrics.categoryDotSize,
    height: dsIndicatorMetrics.categoryDotSize,
    borderRadius: dsIndicatorMetrics.categoryDotSize / 2,
  },
  label: { flexShrink: 1, fontSize: 12 },
  centred: { textAlign: 'center' },
});
