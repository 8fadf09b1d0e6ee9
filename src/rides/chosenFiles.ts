import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { platformName } from '#/platform/device';

/** Files of the user's choice whose end somebody waits for, and tells. */
export const awaitedFiles = new Set<string>();

let untold: string[] = [];

/** Says why the server doesn't take a file that nobody waits for any more. */
export function tellRefusal(name: string, reason: string | undefined): void {
  const text = `${name}\n${reason || t('native.n3b59b7463d5d', { p0: 1 })}`;
  // On Android an alert takes the place of the one before.
  untold = platformName === 'android' ? [...untold, text] : [text];
  const close = { text: t('native.n313cbecb4dd3'), onPress: () => void (untold = []) };
  systemAlert(t('native.nd57dd49bb96a'), untold.join('\n\n'), [close]);
}
