import { t } from '#/locale/translate';
import { fetchNetwork } from '#/platform/network';
import { showToast, type ToastMessage } from './toastSurface';

export type { ToastMessage };

/**
 * Shows a short message over every screen. A caught failure as the second argument turns it into
 * an error whatever its type says; without a connection the toast speaks of that instead.
 */
export function Toaster(message: ToastMessage, failure?: unknown): void {
  fetchNetwork()
    .then(({ connected }) => {
      if (connected) {
        showToast(failure ? { ...message, type: 'error' } : message);
      } else {
        const [text1, text2] = [t('native.n655951ca9eef'), t('native.nf7e197f9756d')];
        showToast({ type: 'error', text1, text2 });
      }
    })
    .catch(() => undefined);
}
