import { type StyleProp, StyleSheet, type TextInputProps, type TextStyle } from 'react-native';
import { DataTextInput } from '#/design/text/DataTextInput';
import { ResFont } from '#/design/text/digits';
import { font } from '#/design/theme/legacy';
import { useXeltoTheme } from '#/design/theme/provider';
import { UnderRow, type UnderRowProps, underlineColor, useRowFocus } from './UnderRow';

interface InputUnderProps
  extends UnderRowProps,
    Pick<TextInputProps, 'editable' | 'multiline' | 'keyboardType' | 'maxLength'> {
  value?: string;
  onChange?: (text: string) => void;
  password?: boolean;
  inputStyle?: StyleProp<TextStyle>;
}

/** An underlined text field. */
export function InputUnder({
  value = '',
  onChange,
  password = false,
  placeholder,
  placeholderColor,
  accessibilityLabel = placeholder,
  error,
  onFocus,
  onBlur,
  focus,
  Read = false,
  style,
  inputStyle,
  ...input
}: InputUnderProps) {
  const theme = useXeltoTheme();
  const { focused, events } = useRowFocus({ focus, onFocus, onBlur });
  const readText = password ? '•'.repeat(value.length) : value;
  return (
    <UnderRow error={error} style={style} readText={Read ? readText : undefined}>
      <DataTextInput
        {...input}
        accessibilityLabel={accessibilityLabel}
        accessibilityHint={error}
        placeholder={placeholder}
        placeholderTextColor={placeholderColor ?? theme.textSubtle}
        secureTextEntry={password}
        value={value}
        onChangeText={onChange}
        {...events}
        style={[
          font.font,
          styles.input,
          input.multiline && styles.lines,
          {
            color: theme.text,
            fontSize: ResFont(2.5),
            borderBottomWidth: focused || error ? 2 : 1,
            borderBottomColor: underlineColor(theme, focused, error),
          },
          inputStyle,
        ]}
      />
    </UnderRow>
  );
}

const styles = StyleSheet.create({
  input: {
    width: '100%',
    minHeight: 48,
    paddingHorizontal: 0,
    paddingVertical: 12,
    textAlignVertical: 'bottom',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  lines: { minHeight: 72 },
});
