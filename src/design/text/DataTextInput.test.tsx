import { StyleSheet, type TextInputProps } from 'react-native';
import { expect, test } from 'vitest';
import { dataTextInputProps } from './DataTextInput';

test.each<[string, TextInputProps, value: string | undefined, leftToRight: boolean]>([
  ['numbers typed in Persian', { keyboardType: 'number-pad', value: '۱۲۳' }, '123', true],
  ['an empty number field', { inputMode: 'decimal', value: '' }, '', true],
  ['Latin text', { value: 'Easy run' }, 'Easy run', true],
  ['Persian digits in a text', { value: 'دور ۳' }, 'دور ۳', false],
  ['a Persian placeholder', { value: '', placeholder: 'توضیح' }, '', false],
  ['an empty field', {}, undefined, false],
])('%s', (_name, props, value, leftToRight) => {
  const result = dataTextInputProps(props);
  const style = StyleSheet.flatten(result.style);
  expect(result.value).toBe(value);
  expect(style?.writingDirection === 'ltr').toBe(leftToRight);
  expect(style?.fontFamily).toBe('IRANSansX-Medium');
});
