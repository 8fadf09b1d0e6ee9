import type { AlertChoice } from './alert';

/** Browsers name the button themselves. */
export function nameAlertButton(_text: () => string): void {}

/** The script stands still meanwhile. */
export const isAlertOpen = (): boolean => false;

export function systemAlert(title: string, message: string, choices: AlertChoice[] = []): void {
  const text = [title, message].filter(Boolean).join('\n\n');
  const cancel = choices.find((choice) => choice.cancel);
  const action = choices.find((choice) => !choice.cancel);
  if (!cancel) {
    globalThis.alert(text);
    action?.onPress?.();
  } else if (globalThis.confirm(text)) action?.onPress?.();
  else cancel.onPress?.();
}
