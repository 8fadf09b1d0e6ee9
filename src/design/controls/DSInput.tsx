import { TextField, type TextFieldProps } from './TextField';

const look = { captionSpacing: 1.32, slotGap: () => 6 };

/** The kit's text field. A reference given to it reaches the text input inside. */
export const DSInput = (props: Omit<TextFieldProps, 'theme'>) => (
  <TextField {...props} look={look} />
);

DSInput.displayName = 'DSInput';
