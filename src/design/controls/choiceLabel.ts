import { Platform } from 'react-native';

/** The name and the chosen value of a button that opens a list; browsers give a button no value. */
export const choiceLabel = (name: string, value: string) => ({
  accessibilityLabel: Platform.OS === 'web' && value !== name ? `${name}: ${value}` : name,
  'aria-valuetext': value,
});
