import { type ComponentProps, useState } from 'react';
import { Platform } from 'react-native';
import { t } from '#/locale/translate';
import { isNumberBegun, typedNumber } from '#/locale/typedNumber';
import { DSInput } from './DSInput';

interface NumberFieldProps extends ComponentProps<typeof DSInput> {
  /** The text as typed: `typedNumber` reads it. */
  value: string;
  onChangeText: (text: string) => void;
  /** Takes numbers below zero too. */
  signed?: boolean;
}

/** The only keyboards with a minus. */
const signedKeyboard = Platform.OS === 'ios' ? 'numbers-and-punctuation' : 'numeric';

/** Takes a number in any digits and marks what is none. */
export function NumberField({ signed = false, onFocus, onBlur, ...field }: NumberFieldProps) {
  const { value } = field;
  const [typing, setTyping] = useState(false);
  const wrong =
    Number.isNaN(typedNumber(value, signed)) && !(typing && isNumberBegun(value, signed));
  const mark = {
    state: 'error',
    help: t(signed ? 'dsControls.numberRequired' : 'workoutBuilder.intensityInputs.numberRequired'),
  } as const;
  return (
    <DSInput
      keyboardType={signed ? signedKeyboard : 'decimal-pad'}
      {...field}
      {...(wrong && field.state !== 'error' && mark)}
      onFocus={(event) => {
        setTyping(true);
        onFocus?.(event);
      }}
      onBlur={(event) => {
        setTyping(false);
        onBlur?.(event);
      }}
    />
  );
}
