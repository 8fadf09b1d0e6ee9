import { Platform, type TextInputInstance } from 'react-native';
import { after } from '#/platform/after';

/** Until a sheet has come to the front on Android: no keyboard rises for a field before. */
const IN_FRONT_MS = 400;

const focusInFront = (input: TextInputInstance | null) => after(IN_FRONT_MS, () => input?.focus());

/** Spread onto the field in which a sheet is begun: its keyboard comes up with the sheet. */
export const firstField = () =>
  Platform.OS === 'android' ? { ref: focusInFront } : { autoFocus: true };
