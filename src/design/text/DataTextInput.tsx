import type { ComponentProps } from 'react';
import { Platform, StyleSheet, TextInput, type TextInputProps, type TextStyle } from 'react-native';
import { asciiDataDigits } from '#/locale/digits';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { useAppLayout } from '../layout';
import { bodyFontFamily } from './DataText';
import { isDataText } from './dataRuns';
import { useTypedText } from './unsavedInput';

const numericKeyboards = new Set(['numeric', 'number-pad', 'decimal-pad', 'phone-pad']);
const numericModes = new Set(['numeric', 'decimal', 'tel']);

export const takesNumbers = ({ keyboardType = 'default', inputMode = 'text' }: TextInputProps) =>
  numericKeyboards.has(keyboardType) || numericModes.has(inputMode);

/**
 * The same field with ASCII digits where it takes numbers, written left to right where it holds
 * numbers or Latin words. What the user types reaches the caller as typed.
 */
export function dataTextInputProps<Props extends TextInputProps>(props: Props): Props {
  const { placeholder = '', style } = props;
  const numeric = takesNumbers(props);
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

export interface DataTextInputProps extends ComponentProps<typeof TextInput> {
  /** What is typed may go without a question: a search, or what is kept elsewhere. */
  losesNothing?: boolean;
}

/**
 * The app's field for texts. What is typed begins at the side where reading begins. Until it is
 * saved, it goes only when the user agrees, and no new version restarts the app.
 */
export function DataTextInput({
  losesNothing = false,
  style,
  onChangeText,
  ...props
}: DataTextInputProps) {
  const { textAlign } = useAppLayout();
  // A field that is locked is being saved.
  const onTyped = useTypedText(props.value ?? '', losesNothing, props.editable === false);
  // What is typed finds its own direction; browsers write every placeholder left to right.
  const empty = !(props.value ?? props.defaultValue);
  const own = [
    styles.inFront,
    { textAlign },
    empty && textAlign === 'right' && styles.rightToLeft,
    props.multiline && Platform.OS === 'web' && growing,
    style,
  ];
  const changed = (text: string) => {
    onTyped();
    onChangeText?.(text);
  };
  const key = props.returnKeyType && keyWords[props.returnKeyType];
  return (
    <TextInput
      {...dataTextInputProps({ ...props, style: own })}
      inputAccessoryViewButtonLabel={key && t(key)}
      {...afterSubmit(props)}
      onChangeText={changed}
    />
  );
}

/** For the bar that iPhones put above number pads, which have no such key. It is English otherwise. */
const keyWords: Partial<Record<NonNullable<TextInputProps['returnKeyType']>, TextKey>> = {
  next: 'native.n4c1f73ed8563',
  done: 'common.confirm',
};

/** Browsers know this by its older name only. */
const afterSubmit = ({ submitBehavior }: TextInputProps) =>
  Platform.OS === 'web' && submitBehavior
    ? { blurOnSubmit: submitBehavior === 'blurAndSubmit' }
    : {};

/** Phones let a field of several lines grow with its text by themselves. */
const growing = { fieldSizing: 'content' } as TextStyle;

const styles = StyleSheet.create({
  // Browsers draw a field behind the layers of a glass card otherwise.
  inFront: { position: 'relative' },
  rightToLeft: { writingDirection: 'rtl' },
});
