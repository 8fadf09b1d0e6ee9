/*
 * A themed text input over `DataTextInput`. The caller holds the text: `value` goes in, each edit
 * comes back through `onChange`, and the colours are looked up again on every render.
 */
import { StyleSheet } from 'react-native';
import { DataTextInput, type DataTextInputProps } from '../text/DataTextInput';
import { font } from '../theme/legacy';
import { useFeatureColors } from './useFeatureColors';

interface FieldProps extends Pick<DataTextInputProps, 'losesNothing' | 'autoFocus'> {
  value: string;
  onChange: (text: string) => void;
  placeholder?: string;
  multiline?: boolean;
  disabled?: boolean;
}

/**
 * `multiline` also sets the length limit, 150 characters without it and 4000 with it, and adds the
 * style that stops growth at a height of 150. The placeholder doubles as the accessibility label,
 * so without one this component gives the input no name.
 */
export function Field({
  value,
  onChange,
  placeholder,
  multiline = false,
  disabled = false,
  losesNothing,
  autoFocus,
}: FieldProps) {
  const colors = useFeatureColors();
  return (
    <DataTextInput
      accessibilityLabel={placeholder}
      placeholder={placeholder}
      placeholderTextColor={colors.muted}
      value={value}
      onChangeText={onChange}
      editable={!disabled}
      losesNothing={losesNothing}
      autoFocus={autoFocus}
      multiline={multiline}
      maxLength={multiline ? 4000 : 150}
      style={[
        font.font,
        styles.field,
        multiline && styles.multiline,
        {
          backgroundColor: colors.field,
          borderColor: colors.border,
          color: colors.text,
        },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  field: {
    minHeight: 46,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: 12,
    fontSize: 13,
  },
  multiline: { maxHeight: 150, textAlignVertical: 'top' },
});
