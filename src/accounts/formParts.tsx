/*
 * Supplies the small controls that the account forms share: a code field, an error line and three
 * buttons. They wrap the field, text and button of the design system. What a field or button sets
 * itself comes after the caller's props, so a caller can't override it. The SMS button builds on
 * the quiet one and takes its countdown from the cooldown hook.
 */
import type { ComponentProps } from 'react';
import { Platform } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { XeltoField } from '#/design/controls/XeltoField';
import { DataText } from '#/design/text/DataText';
import { t } from '#/locale/translate';
import { useAuthStyles } from './authStyles';
import { useCooldown } from './cooldown';

type FieldProps = ComponentProps<typeof XeltoField>;
type ButtonProps = ComponentProps<typeof DSButton>;

/** The phone fills in the code of an SMS that has just arrived. */
export const codeAutofill = {
  keyboardType: 'number-pad',
  autoComplete: Platform.OS === 'android' ? 'sms-otp' : 'one-time-code',
  textContentType: 'oneTimeCode',
} as const;

export function CodeField(props: FieldProps) {
  const { styles } = useAuthStyles();
  return (
    <XeltoField
      {...props}
      {...codeAutofill}
      autoFocus
      label={t('authSms.codeLabel')}
      inputStyle={styles.codeInput}
    />
  );
}

/**
 * An empty text draws nothing, so a form can pass its error on as it is. Without a color the style
 * array holds false, which React Native skips, and the theme's error color stays.
 */
export function ErrorLine({ children, color }: { children: string; color?: string }) {
  const { styles } = useAuthStyles();
  if (!children) return null;
  return (
    <DataText accessibilityRole="alert" style={[styles.error, color !== undefined && { color }]}>
      {children}
    </DataText>
  );
}

export function MainButton(props: ButtonProps) {
  const { styles } = useAuthStyles();
  return <DSButton {...props} size="lg" style={styles.action} />;
}

export const QuietButton = (props: ButtonProps) => (
  <DSButton {...props} variant="ghost" style={{ width: '100%' }} />
);

/** Asks for a code by SMS, and counts down to the time when it may. */
export function SmsButton({ until, ...button }: ButtonProps & { until: number }) {
  const seconds = useCooldown(until, (left) => left);
  // While seconds are left the label counts down and the button is disabled; at 0 the caller's own
  // label and disabled flag apply again.
  const waiting = seconds > 0;
  return (
    <QuietButton
      {...button}
      label={waiting ? t('authSms.resendIn', { seconds }) : button.label}
      disabled={button.disabled || waiting}
    />
  );
}
