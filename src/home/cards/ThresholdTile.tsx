/*
 * Draws a single threshold as a pressable tile in one of three looks. The frame comes from a
 * function of its own, which is exported so that a placeholder can take up the same room before
 * the values are there. The tile itself adds label, value and, depending on the variant, icon and
 * unit, and it shrinks its texts to fit narrow columns.
 */
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { glassMaterial } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { type XeltoTheme, xeltoFonts } from '#/design/theme/tokens';
import { wordTone } from '#/design/theme/wordTone';
import { localeValue, t } from '#/locale/translate';

export type ThresholdVariant = 'home' | 'card' | 'profile';

export interface Threshold {
  /**
   * The zone screen that a press opens; it also serves as the tile's key in the row.
   */
  screen: 'PowerZone' | 'HeartZone' | 'SpeedZone';
  icon: IconName;
  label: string;
  /**
   * Ready to show: digits and rounding are settled before it gets here.
   */
  value: string;
  unit: string;
  /** Where an estimate comes from, for screen readers. */
  hint?: string | null;
  /** The same in short, below the value. */
  basis?: string;
}

interface ThresholdTileProps extends Threshold {
  /** Its place in the row, which gives it its colour. */
  at: number;
  variant: ThresholdVariant;
  onPress: () => void;
}

/**
 * One for each of the three possible places. They must stay in the six-digit form, as two digits
 * of opacity are added to them below.
 */
const COLORS = ['#DCB64C', '#72B9DB', '#BC97CF'];

/**
 * Frame for a tile at the given place. Only the home variant colours by place; the profile uses it
 * just to leave the first tile without a divider.
 */
export function tileLook(variant: ThresholdVariant, at: number, theme: XeltoTheme): ViewStyle[] {
  if (variant === 'profile') {
    // The line belongs on the side of the previous tile, which changes with the reading direction.
    const divider = localeValue(styles.dividedRight, styles.dividedLeft);
    return at ? [styles.plain, divider, { borderColor: theme.hairline }] : [styles.plain];
  }
  if (variant === 'home') {
    // For the first tile this gives #DCB64C12 as background and #DCB64C55 as border, the same
    // colour at about 7 and 33 percent.
    return [styles.tinted, { backgroundColor: `${COLORS[at]}12`, borderColor: `${COLORS[at]}55` }];
  }
  const backgroundColor = theme.name === 'dark' ? glassMaterial.smokeScrim : theme.surfaceRaised;
  return [styles.raised, { backgroundColor, borderColor: theme.hairline }];
}

/**
 * The unit is part of the spoken label in every variant, though the card doesn't draw it. The card
 * also doesn't fade when pressed.
 */
export function ThresholdTile({
  label,
  value,
  unit,
  icon,
  hint,
  basis,
  at,
  variant,
  onPress,
}: ThresholdTileProps) {
  const theme = useXeltoTheme();
  const dark = theme.name === 'dark';
  // Colour of the large profile figure, and the spare for the icon should a place have no colour.
  const strong = dark ? theme.accent : theme.accentText;
  const small = [styles.small, { color: theme.textMuted }];
  // A label of 11 may shrink to 7.7 to fit its lines, and grows to 14.3 at most with the system's
  // text size.
  const fitted = { adjustsFontSizeToFit: true, minimumFontScale: 0.7, maxFontSizeMultiplier: 1.3 };
  return (
    <PressTarget
      accessibilityLabel={`${label} ${value} ${unit}`}
      value={basis}
      accessibilityHint={hint ?? t('athleteThresholdHeader.openZones')}
      onPress={onPress}
      style={({ pressed }) => [
        styles.tile,
        tileLook(variant, at, theme),
        pressed && variant !== 'card' && styles.pressed,
      ]}
    >
      {variant === 'home' && (
        <View style={[styles.well, { backgroundColor: `${COLORS[at]}22` }]}>
          <Icon
            name={icon}
            size={18}
            color={wordTone(theme, COLORS[at] ?? strong, { tint: 0.2, mark: true })}
          />
        </View>
      )}
      <DataText numberOfLines={2} {...fitted} style={small}>
        {label}
      </DataText>
      <DataText
        numberOfLines={1}
        {...fitted}
        style={[
          styles.value,
          sizes[variant],
          { color: variant === 'profile' ? strong : theme.text },
        ]}
      >
        {value}
      </DataText>
      {variant !== 'card' && (
        <DataText numberOfLines={1} {...fitted} style={small}>
          {unit}
        </DataText>
      )}
      {basis && (
        <DataText numberOfLines={3} {...fitted} style={small}>
          {basis}
        </DataText>
      )}
    </PressTarget>
  );
}

/**
 * Only the figure differs in size between variants; label, unit and basis share the small style.
 */
const sizes = StyleSheet.create({
  home: { fontSize: 22, lineHeight: 30 },
  card: { fontSize: 16, lineHeight: 24 },
  profile: { fontSize: 32, lineHeight: 42 },
});

/**
 * The least heights count for the placeholder as well: it has no content, so they alone keep its
 * place.
 */
const styles = StyleSheet.create({
  tile: { flex: 1, alignItems: 'center', justifyContent: 'flex-start', gap: 2 },
  // High enough for the origin of an estimate, which comes late: the page stays where it is.
  tinted: {
    flex: 1,
    minHeight: 158,
    paddingVertical: 10,
    paddingHorizontal: 6,
    borderRadius: 14,
    borderWidth: 1,
  },
  raised: {
    flex: 1,
    minWidth: 90,
    minHeight: 72,
    padding: 8,
    borderRadius: 10,
    borderWidth: StyleSheet.hairlineWidth,
  },
  plain: { flex: 1, minHeight: 92, borderRadius: 0 },
  dividedLeft: { borderLeftWidth: StyleSheet.hairlineWidth },
  dividedRight: { borderRightWidth: StyleSheet.hairlineWidth },
  pressed: { opacity: 0.7 },
  well: { width: 30, height: 30, borderRadius: 15, alignItems: 'center', justifyContent: 'center' },
  small: { fontSize: 11, lineHeight: 17, textAlign: 'center' },
  value: { fontFamily: xeltoFonts.numberBold, textAlign: 'center' },
});
