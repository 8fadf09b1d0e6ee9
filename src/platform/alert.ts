import { Alert } from 'react-native';

export interface AlertChoice {
  text: string;
  /** The choice that changes nothing; also what leaving the alert means. */
  cancel?: boolean;
  destructive?: boolean;
  onPress?: () => void;
}

let closing = () => 'OK';

/** Hands over the word on the button of an alert that only tells something. */
export function nameAlertButton(text: () => string): void {
  closing = text;
}

/** The system's own alert, above everything the app draws. */
export function systemAlert(title: string, message: string, choices: AlertChoice[] = []): void {
  // Android puts no button under an empty list, and its alert couldn't be left.
  const shown = choices.length > 0 ? choices : [{ text: closing() }];
  Alert.alert(
    title,
    message,
    shown.map(({ text, cancel, destructive, onPress }: AlertChoice) => ({
      text,
      onPress,
      style: cancel ? 'cancel' : destructive ? 'destructive' : 'default',
    })),
  );
}
