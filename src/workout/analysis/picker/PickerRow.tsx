/*
 * Draws one pressable row of a list: a title that takes the free width, a value, and a second
 * figure where a pace is given. It keeps no state, so the caller decides what is selected, and
 * leaving out onPress both disables the row and fades it. columnStyle is exported so that headings
 * can be set to the same width as the figures below them.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { useXeltoTheme } from '#/design/theme/provider';
import { numberFontFamily } from '#/design/theme/tokens';

interface PickerRowProps {
  title: string;
  /**
   * Shown just as it is handed in, whereas title and pace pass through workoutDigits here.
   */
  value: string;
  /** Stands in a column of its own. */
  pace?: string;
  selected: boolean;
  /** Without it the recording has nothing there. */
  onPress?: () => void;
}

/** A lap or a peak. */
export const PickerRow = memo(({ title, value, pace, selected, onPress }: PickerRowProps) => {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  // A nested style array, which React Native flattens. The value takes the fixed column width only
  // when a pace stands beside it; otherwise it is as wide as its text.
  const figure = [styles.value, { color: theme.text }];
  return (
    <PressTarget
      selected={selected}
      disabled={!onPress}
      onPress={onPress}
      style={({ pressed }) => [
        styles.row,
        row,
        selected && { borderColor: theme.hairline },
        (selected || pressed) && { backgroundColor: theme.surfaceSunken },
        !onPress && styles.disabled,
      ]}
    >
      <DataText style={[styles.title, { color: theme.text }]}>{workoutDigits(title)}</DataText>
      <DataText style={[figure, pace !== undefined && columnStyle]}>{value}</DataText>
      {pace !== undefined && (
        <DataText style={[figure, columnStyle]}>{workoutDigits(pace)}</DataText>
      )}
    </PressTarget>
  );
});

/** Of the values that stand below one another. */
export const columnStyle = { width: 76, textAlign: 'center' } as const;

const styles = StyleSheet.create({
  row: {
    minHeight: 44,
    gap: 8,
    paddingHorizontal: 10,
    paddingVertical: 6,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: 'transparent',
    borderRadius: 12,
  },
  disabled: { opacity: 0.45 },
  title: { flex: 1, minWidth: 0, fontSize: 13, lineHeight: 21 },
  value: {
    fontFamily: numberFontFamily(),
    fontSize: 13,
    lineHeight: 21,
    fontVariant: ['tabular-nums'],
    writingDirection: 'ltr',
  },
});
