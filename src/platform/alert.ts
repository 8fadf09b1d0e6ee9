import { Alert } from 'react-native';
import { showInTurn } from './alertTurns';
import { untilAppActive } from './appState';
import { platformName } from './device';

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

/** Of an iPhone, also those that wait until the app is in front. */
let open = 0;

/** Whether a new start of the script would take one away unread; Android's would stay. */
export const isAlertOpen = (): boolean => open > 0;

/** The system's own alert, above everything the app draws. On Android another one may take its place. */
export function systemAlert(title: string, message: string, choices: AlertChoice[] = []): void {
  // Android puts no button under an empty list, and its alert couldn't be left.
  const shown = choices.length > 0 ? choices : [{ text: closing() }];
  const putUp = (close: (then?: () => void) => void) =>
    Alert.alert(
      title,
      message,
      shown.map(({ text, cancel, destructive, onPress }: AlertChoice) => ({
        text,
        onPress: () => close(onPress),
        style: cancel ? 'cancel' : destructive ? 'destructive' : 'default',
      })),
      { onDismiss: () => close(choices.find(({ cancel }) => cancel)?.onPress) },
    );
  if (platformName === 'android') {
    showInTurn(putUp);
    return;
  }
  open += 1;
  // An iPhone shows none that comes while the app isn't in front, neither then nor later.
  void untilAppActive().then(() =>
    putUp((then) => {
      open -= 1;
      then?.();
    }),
  );
}
