/*
 * Lists labelled bars, each filled by its value's share of a maximum, with a text for the value
 * beside it. An item with a tooltip gets a pressable name that swaps between label and tooltip.
 * The list keeps one open position, so opening a tooltip closes the one before. Direction has two
 * levels: dir alone turns the bars, while the order of the row and the names also depend on the
 * locale.
 */
import { useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useLocale } from '#/locale/useLocale';
import { Gradient } from '#/platform/Gradient';
import { buildAppLayout } from '../layout';
import { PressTarget } from '../motion/PressTarget';
import { rowText, SpokenRow } from '../SpokenRow';
import { DataText } from '../text/DataText';
import { accentGradient } from '../theme/accents';
import { useXeltoTheme } from '../theme/provider';
import { neumorphicShadow } from '../theme/shadow';
import { type ThemeName, xeltoFonts, xeltoRadii } from '../theme/tokens';
import { clampedFraction } from './plot';

export interface PercentBarItem {
  label: string;
  value: number;
  /**
   * Counts as 100 when left out or 0.
   */
  max?: number;
  color?: string;
  /**
   * The gradient's second end, used only together with color. With color alone the bar is plain.
   */
  color2?: string;
  /** In place of the percentage. */
  valueLabel?: string;
  /** Takes the label's place after a press on it. */
  tooltip?: string;
}

interface XeltoHorizontalBarListProps {
  items: readonly PercentBarItem[];
  dir?: 'ltr' | 'rtl';
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

export function XeltoHorizontalBarList({
  items,
  dir = 'ltr',
  theme: themeName,
  style,
}: XeltoHorizontalBarListProps) {
  const theme = useXeltoTheme(themeName);
  const { isRtl } = useLocale();
  /** By their place, since two items may have the same label. */
  const [open, setOpen] = useState<number>();
  const rtl = dir === 'rtl';
  // The fill follows rtl and the row follows this flag, so with dir 'rtl' in a left-to-right
  // locale the bars grow from the right while the names stay on the left.
  const mirrored = rtl && isRtl;
  return (
    <View style={[styles.list, style]}>
      {items
        .map((item, at) => ({ ...item, at }))
        .map(({ at, label, tooltip, ...item }) => {
          // A value of 30 with a max of 120 gives 0.25: a quarter of the track and the text '25%'.
          const share = clampedFraction(item.value, item.max || 100);
          // Holds the tooltip's text itself while open, so it serves both as the flag and as what
          // is shown in place of the label.
          const explained = open === at && tooltip;
          const own = item.color && [item.color, item.color2 ?? item.color];
          const colors = own || accentGradient('pink', theme.name);
          const name = (
            <DataText
              numberOfLines={1}
              style={[
                styles.name,
                { color: explained ? theme.textSubtle : theme.text },
                { textAlign: buildAppLayout(mirrored).textAlign },
              ]}
            >
              {explained || label}
            </DataText>
          );
          // valueLabel changes only the text; the length of the bar still comes from share.
          const value = item.valueLabel ?? `${Math.round(share * 100)}%`;
          // A row without a tooltip is given a single spoken text of label and value; one with a
          // tooltip contains a button and gets none. For rtl the colours are copied before
          // reversing, because reverse works in place and would alter the original array.
          return (
            <SpokenRow
              key={at}
              says={tooltip ? undefined : rowText(label, [['', value]])}
              rtl={mirrored}
              style={styles.row}
            >
              {tooltip ? (
                <PressTarget
                  expanded={Boolean(explained)}
                  onPress={() => setOpen(explained ? undefined : at)}
                  style={[styles.nameCell, styles.target]}
                >
                  {name}
                </PressTarget>
              ) : (
                <View style={styles.nameCell}>{name}</View>
              )}
              <View style={[neumorphicShadow(theme, 'insetSm'), styles.track]}>
                <Gradient
                  direction="right"
                  colors={rtl ? [...colors].reverse() : colors}
                  style={[styles.fill, rtl && styles.fromRight, { width: `${share * 100}%` }]}
                />
              </View>
              <DataText
                numberOfLines={1}
                adjustsFontSizeToFit
                style={[
                  styles.value,
                  { color: theme.textSubtle },
                  rtl ? styles.left : styles.right,
                ]}
              >
                {value}
              </DataText>
            </SpokenRow>
          );
        })}
    </View>
  );
}

/**
 * The three flex shares of name, track and value are the same in each row, which keeps the tracks
 * lined up however long the labels are. The track clips its fill, so even a very short bar stays
 * within the rounded ends.
 */
const styles = StyleSheet.create({
  list: { gap: 14 },
  row: { gap: 14 },
  nameCell: { flex: 0.9, minWidth: 0 },
  /** As large to touch as any button, without moving the rows apart. */
  target: { alignItems: 'stretch', marginVertical: -15 },
  name: { fontFamily: xeltoFonts.bold, fontSize: 12 },
  left: { textAlign: 'left' },
  right: { textAlign: 'right' },
  track: { flex: 1.6, height: 14, borderRadius: xeltoRadii.pill, overflow: 'hidden' },
  fill: { height: '100%', borderRadius: xeltoRadii.pill },
  fromRight: { alignSelf: 'flex-end' },
  value: { flex: 0.6, fontFamily: xeltoFonts.bold, fontSize: 12 },
});
