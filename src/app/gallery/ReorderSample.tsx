/*
 * Shows a reorderable list with a second one inside one of its rows. ReorderSample owns both
 * orders, and each list reports a new order through its own setter. Both draw their rows with
 * Step, which takes the drag handle and the move actions from the row object that its list passes
 * in.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSIconButton } from '#/design/controls/DSIconButton';
import { ReorderList, type ReorderRow } from '#/design/controls/ReorderList';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { Sample } from './Sample';

/**
 * The texts are also the keys, so no two in a list may be equal. One of them, '4 × 5 min', is
 * compared literally in renderRow to place the inner list; changed here alone, the inner list
 * would disappear.
 */
const steps = ['گرم کردن', '4 × 5 min', '250 W', 'Easy', 'Sprint', 'بازگشت', 'Stretch', 'Walk'];

/**
 * Serves as both keyOf and nameOf, since a step is nothing but its text.
 */
const itself = (name: string) => name;

interface StepProps {
  name: string;
  row: ReorderRow;
}

function Step({ name, row }: StepProps) {
  const theme = useXeltoTheme();
  const layout = useAppLayout();
  // Both looks set the same two colours, so a lifted row changes its colours but not its size.
  const look = row.lifted
    ? { backgroundColor: theme.surfaceSunken, borderColor: theme.accentBorder }
    : { backgroundColor: theme.surface, borderColor: theme.hairline };
  // The handle's props are spread first, so the label and style given after them win. A move that
  // the row lacks is undefined, which disables its button.
  return (
    <Row style={[styles.step, look]}>
      <PressTarget {...row.handle} accessibilityLabel={name} style={[styles.handle, layout.row]}>
        <Icon name="ion/reorder-three-outline" size={23} color={theme.textMuted} />
        <DataText style={{ color: theme.text }}>{name}</DataText>
      </PressTarget>
      {(['moveUp', 'moveDown'] as const).map((move) => (
        <DSIconButton
          key={move}
          variant="ghost"
          size="sm"
          accessibilityLabel={`${move} ${name}`}
          icon={
            <Icon
              name={move === 'moveUp' ? 'ion/chevron-up' : 'ion/chevron-down'}
              size={18}
              color={theme.text}
            />
          }
          disabled={!row[move]}
          onPress={row[move]}
        />
      ))}
    </Row>
  );
}

export function ReorderSample() {
  const [order, setOrder] = useState(steps);
  // Kept here and not in the row, so the inner order doesn't depend on the outer row staying
  // mounted while it moves.
  const [inner, setInner] = useState(['On', 'Off', 'Rest']);
  return (
    <Sample title="ReorderList, with another one in a row">
      <ReorderList
        items={order}
        keyOf={itself}
        nameOf={itself}
        onReorder={setOrder}
        gap={8}
        renderRow={(name, row) => (
          <View>
            <Step name={name} row={row} />
            {name === '4 × 5 min' && (
              <View style={styles.inner}>
                <ReorderList
                  items={inner}
                  keyOf={itself}
                  nameOf={itself}
                  onReorder={setInner}
                  gap={4}
                  renderRow={(step, place) => <Step name={step} row={place} />}
                />
              </View>
            )}
          </View>
        )}
      />
    </Sample>
  );
}

const styles = StyleSheet.create({
  inner: { marginTop: 4, marginHorizontal: 24 },
  step: { minHeight: 56, paddingHorizontal: 8, borderWidth: 1, borderRadius: 12 },
  handle: { flex: 1, justifyContent: 'flex-start', gap: 12 },
});
