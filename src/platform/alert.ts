import { Alert } from 'react-native';

export interface AlertChoice {
  text: string;
  /** The choice that changes nothing; also what leaving the alert means. */
  cancel?: boolean;
  destructive?: boolean;
  onPress?: () => void;
}

/** The system's own alert, above everything the app draws. */
export function systemAlert(title: string, message: string, choices: AlertChoice[] = []): void {
  Alert.alert(
    title,
    message,
    choices.map(({ text, cancel, destructive, onPress }) => ({
      text,
      onPress,
      style: cancel ? 'cancel' : destructive ? 'destructive' : 'default',
    })),
  );
}
