/*
 * Draws one button for each item and reports the value of the pressed one. It keeps no choice
 * itself: the selected button changes only when the caller passes a new `value`.
 */
import { StyleSheet } from 'react-native';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';

interface PerformanceRangeProps<Value> {
  /**
   * Each value is also the React key of its button, so no two items may share one.
   */
  items: readonly { value: Value; label: string }[];
  value: Value;
  onChange: (value: Value) => void;
}

/** The ranges that a chart can show, side by side. */
export function PerformanceRange<Value extends string | number>({
  items,
  value,
  onChange,
}: PerformanceRangeProps<Value>) {
  const { muted } = useFeatureColors();
  // The row is only as wide as its buttons, so it is moved to the side where text begins.
  const alignSelf = useAppLayout().textAlign === 'right' ? 'flex-end' : 'flex-start';
  return (
    <Row style={[styles.row, { alignSelf, borderColor: `${muted}33` }]}>
      {items.map((item) => {
        // Compared strictly: a `value` that no item has leaves every button unselected.
        const selected = item.value === value;
        return (
          <PressTarget
            key={item.value}
            selected={selected}
            onPress={() => onChange(item.value)}
            style={[styles.item, selected && styles.selected]}
          >
            <ChartText style={[styles.label, { color: selected ? '#FFFFFF' : muted }]}>
              {item.label}
            </ChartText>
          </PressTarget>
        );
      })}
    </Row>
  );
}

/**
 * The items have square corners; the row's hidden overflow cuts the outer ones to its radius of
 * 13.
 */
const styles = StyleSheet.create({
  row: {
    overflow: 'hidden',
    marginVertical: 6,
    borderWidth: 1,
    borderRadius: 13,
  },
  item: { minWidth: 58, paddingHorizontal: 14, borderRadius: 0 },
  selected: { backgroundColor: '#358EFA' },
  label: { fontSize: 12 },
});
