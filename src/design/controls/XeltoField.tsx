import { TextField, type TextFieldProps } from './TextField';

const look = { captionSpacing: 1.2, slotGap: (padding: number) => padding / 2 };

interface XeltoFieldProps extends Omit<TextFieldProps, 'rtl'> {
  /** Without it the language decides. */
  dir?: 'rtl' | 'ltr';
}

/** The text field of the forms before the sign-in; without a help text it keeps no line for one. */
export const XeltoField = ({ dir, help, ...field }: XeltoFieldProps) => (
  <TextField {...field} help={help || undefined} rtl={dir && dir === 'rtl'} look={look} />
);

export const XeltoFieldLtr = (props: XeltoFieldProps) => <XeltoField {...props} dir="ltr" />;
export const XeltoFieldRtl = (props: XeltoFieldProps) => <XeltoField {...props} dir="rtl" />;
