/*
 * Draws a text field for each given measure of a finished session, with the planned figure beside
 * it if asked. The entry belongs to the caller: a keystroke produces a copy with one text replaced
 * and hands the whole of it back. Nothing is parsed or checked here.
 */
import { StyleSheet, View } from 'react-native';
import { NumberField } from '#/design/controls/NumberField';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import type { ActualEntry } from './actualEntry';
import type { MeasuredField } from './plannedFields';

interface MeasuredFieldsProps {
  /**
   * Their order is the order on screen, and each name must be unique, as it serves as key and as
   * the entry's property.
   */
  fields: readonly MeasuredField[];
  value: ActualEntry;
  onChange: (value: ActualEntry) => void;
  disabled: boolean;
  /** Shows what was planned beside each field. */
  planned: boolean;
  /** In place of one below the other. */
  sideBySide: boolean;
}

/** How long, how far and how hard it was, each beside its plan. */
export function MeasuredFields({
  fields,
  value,
  onChange,
  disabled,
  planned,
  sideBySide,
}: MeasuredFieldsProps) {
  const theme = useXeltoTheme();
  // Only the container changes with the layout; the lines are the same in both, but share the
  // width equally when side by side.
  const Box = sideBySide ? Row : View;
  // The copy keeps the other measures as they were. A plan that is null or undefined shows the
  // missing sign, while a planned 0 is shown as 0.
  const lines = fields.map(({ name, label, unit, plan }) => (
    <Row key={name} style={[styles.line, sideBySide && styles.field]}>
      <NumberField
        label={`${label} (${unit})`}
        accessibilityLabel={label}
        placeholder={MISSING}
        value={value[name]}
        editable={!disabled}
        onChangeText={(text) => onChange({ ...value, [name]: text })}
        containerStyle={styles.field}
        inputStyle={styles.digits}
      />
      {planned && (
        <View
          accessible
          accessibilityLabel={`${t('actualEntry.planned')}: ${plan ?? MISSING} ${unit}`}
          style={styles.plan}
        >
          <DataText style={[styles.figure, { color: theme.text }]}>{plan ?? MISSING}</DataText>
          <DataText style={[styles.unit, { color: theme.textSubtle }]}>{unit}</DataText>
        </View>
      )}
    </Row>
  ));
  return <Box style={styles.lines}>{lines}</Box>;
}

/** Over the plans, and as wide. */
export const PLAN_WIDTH = 72;

/**
 * Lines align at their lower edge, which puts the plan level with the input and not with the label
 * above it.
 */
const styles = StyleSheet.create({
  lines: { gap: 14, alignItems: 'stretch' },
  line: { gap: 12, alignItems: 'flex-end' },
  field: { flex: 1, minWidth: 0 },
  digits: { fontSize: 20, textAlign: 'center' },
  plan: { width: PLAN_WIDTH, minHeight: 50, alignItems: 'center', justifyContent: 'center' },
  figure: { fontSize: 16, lineHeight: 22, textAlign: 'center' },
  unit: { fontSize: 11, lineHeight: 16, textAlign: 'center' },
});
