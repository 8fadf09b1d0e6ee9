import { Platform } from 'react-native';

/** The name and the chosen value of a button that opens a list; browsers give a button no value. */
export const choiceLabel = (name: string, value: string) =>
  Platform.OS === 'web'
    ? { accessibilityLabel: value === name ? name : `${name}: ${value}` }
    : { accessibilityLabel: name, 'aria-valuetext': value };
