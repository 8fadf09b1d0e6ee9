/*
 * Shows one chip for each series and reports the label of the one pressed. It holds no state: the
 * owner changes the hidden set and passes it back, which turns the chip on or off. Hidden series
 * must therefore stay in `series`, or their chips would vanish and couldn't be pressed again.
 */
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import type { PeriodicSeries } from '../load/points';

interface SeriesChipsProps {
  series: readonly PeriodicSeries[];
  /**
   * Contains labels, not keys, and must match what `onToggle` reports.
   */
  hidden: ReadonlySet<string>;
  onToggle: (label: string) => void;
}

/** The series of a chart by name; a press hides one and shows it again. */
export function SeriesChips({ series, hidden, onToggle }: SeriesChipsProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  return (
    <Row accessibilityRole="toolbar" style={styles.chips}>
      {series.map(({ key, label, color }) => {
        // Decides the selected state for screen readers as well as the fading, the missing
        // background and the struck label, so these can't disagree.
        const off = hidden.has(label);
        return (
          <PressTarget
            key={key + label}
            selected={!off}
            accessibilityLabel={label}
            onPress={() => onToggle(label)}
            style={[styles.target, off && styles.off]}
          >
            <View style={[styles.chip, row, !off && { backgroundColor: theme.surfaceSunken }]}>
              <View style={[styles.line, { backgroundColor: color }]} />
              <ChartText
                numberOfLines={1}
                style={[styles.label, { color: theme.text }, off && styles.struck]}
              >
                {label}
              </ChartText>
            </View>
          </PressTarget>
        );
      })}
    </Row>
  );
}

/**
 * The target and its label may both shrink, which lets a long name be cut to one line instead of
 * pushing the row wider.
 */
const styles = StyleSheet.create({
  chips: { justifyContent: 'center', gap: 6 },
  target: { flexShrink: 1, minWidth: 0 },
  off: { opacity: 0.42 },
  chip: {
    maxWidth: '100%',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: 999,
  },
  line: { width: 6, height: 3, borderRadius: 1.5 },
  label: { flexShrink: 1, fontSize: 11 },
  struck: { textDecorationLine: 'line-through' },
});
