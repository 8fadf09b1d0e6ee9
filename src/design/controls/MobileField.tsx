import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { t } from '#/locale/translate';
import { typedMobile } from './mobileNumber';
import { XeltoField } from './XeltoField';

interface MobileFieldProps extends ComponentProps<typeof XeltoField> {
  value: string;
  /** Told the number alone, in the form 09123456789; `isMobile` tells whether it is whole. */
  onChangeText: (number: string) => void;
}

/** Takes a mobile number however it is written. */
export const MobileField = ({ onChangeText, ...field }: MobileFieldProps) => (
  <XeltoField
    label={t('native.ncc9ee50d286c')}
    placeholder="0912 345 6789"
    {...field}
    keyboardType="phone-pad"
    autoComplete="tel"
    textContentType="telephoneNumber"
    inputStyle={[styles.leftToRight, field.inputStyle]}
    onChangeText={(text) => onChangeText(typedMobile(text))}
  />
);

const styles = StyleSheet.create({
  leftToRight: { textAlign: 'left', writingDirection: 'ltr' },
});
