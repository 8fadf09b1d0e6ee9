import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { isAppActive } from '#/platform/appState';
import { platformName } from '#/platform/device';

/** Files of the user's choice whose end somebody waits for, and tells. */
export const awaitedFiles = new Set<string>();

let untold: string[] = [];
registerSignOutStep('files', () => {
  untold = [];
});

/** Says why the server doesn't take a file that nobody waits for any more. */
export function tellRefusal(name: string, reason: string | undefined): void {
  const text = `${name}\n${reason || t('native.n3b59b7463d5d', { p0: 1 })}`;
  untold = [...untold, text];
  // On Android an alert takes the place of the one before; while the app is away, each waits for its turn.
  const told = platformName === 'android' && isAppActive() ? untold : [text];
  const close = {
    text: t('native.n313cbecb4dd3'),
    onPress: () => {
      untold = untold.filter((one) => !told.includes(one));
    },
  };
  systemAlert(t('native.nd57dd49bb96a'), told.join('\n\n'), [close]);
}
