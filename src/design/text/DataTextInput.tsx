import type { ComponentProps } from 'react';
import { StyleSheet, TextInput, type TextInputProps } from 'react-native';
import { asciiDataDigits } from '#/locale/digits';
import { bodyFontFamily } from './DataText';
import { isDataText } from './dataRuns';

const numericKeyboards = new Set(['numeric', 'number-pad', 'decimal-pad', 'phone-pad']);
const numericModes = new Set(['numeric', 'decimal', 'tel']);

/**
 * The same field with ASCII digits where it takes numbers, written left to right where it holds
 * numbers or Latin words. What the user types reaches the caller as typed.
 */
export function dataTextInputProps<Props extends TextInputProps>(props: Props): Props {
  const { keyboardType, inputMode, placeholder = '', style } = props;
  const numeric = numericKeyboards.has(keyboardType ?? '') || numericModes.has(inputMode ?? '');
  const shown = (text: string | undefined) =>
    numeric && text !== undefined ? asciiDataDigits(text) : text;
  const value = shown(props.value);
  const defaultValue = shown(props.defaultValue);
  const probe = (value ?? defaultValue) || placeholder;
  const leftToRight = !/[\u0600-\u06FF]/.test(probe) && (numeric || isDataText(probe));
  return {
    ...props,
    value,
    defaultValue,
    style: [
      style,
      {
        fontFamily: bodyFontFamily(StyleSheet.flatten(style)?.fontFamily),
        fontWeight: 'normal',
        fontStyle: 'normal',
      },
      leftToRight && { writingDirection: 'ltr' },
    ],
  };
}

export function DataTextInput(props: ComponentProps<typeof TextInput>) {
  return <TextInput {...dataTextInputProps(props)} />;
}
