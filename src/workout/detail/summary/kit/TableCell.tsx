import { type KeyboardTypeOptions, StyleSheet } from 'react-native';
import { DataText } from '#/design/text/DataText';
import { DataTextInput } from '#/design/text/DataTextInput';
import { dsControlMetrics } from '#/design/theme/designTokens';
import { xeltoFonts } from '#/design/theme/tokens';
import { useWorkoutSummaryTheme } from '#/design/theme/workoutSummary';

export type CellValue = string | number | null;

/** What a row of a table says of the fields that are typed into it. */
export interface EditableRow {
  keyboardType?: KeyboardTypeOptions;
  placeholder?: string;
}

interface TableCellProps extends EditableRow {
  value?: CellValue;
  color: string;
  accessibilityLabel?: string;
  /** Makes the cell a field; the text reaches the caller as typed. */
  onChange?: (text: string) => void;
  onBlur?: () => void;
}

/** A value of a table, or the field that it is typed into. */
export function TableCell({
  value,
  color,
  accessibilityLabel,
  onChange,
  onBlur,
  keyboardType = 'numeric',
  placeholder = '—',
}: TableCellProps) {
  const theme = useWorkoutSummaryTheme();
  const text = String(value ?? '');
  if (!onChange) {
    return (
      <DataText
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.7}
        style={[styles.value, { color }]}
      >
        {text || '—'}
      </DataText>
    );
  }
  return (
    <DataTextInput
      accessibilityLabel={accessibilityLabel}
      value={text}
      onChangeText={onChange}
      onBlur={onBlur}
      keyboardType={keyboardType}
      placeholder={placeholder}
      placeholderTextColor={theme.textFaint}
      style={[
        styles.value,
        styles.field,
        { color, backgroundColor: theme.tableHead, borderColor: theme.divider },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  value: {
    maxWidth: '100%',
    fontFamily: xeltoFonts.bold,
    fontSize: 13,
    lineHeight: 20,
    textAlign: 'center',
  },
  field: {
    alignSelf: 'stretch',
    minWidth: 0,
    minHeight: dsControlMetrics.minTouchTarget,
    paddingHorizontal: 4,
    borderWidth: 1,
    borderRadius: 10,
    writingDirection: 'ltr',
  },
});
