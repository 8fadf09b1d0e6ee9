import {
  enablePushNotifications,
  getPushPermissionState,
  openPushNotificationSettings,
  type PushPermissionState,
} from '#/backend/services/push';
import { t } from '#/locale/translate';
import { subscribeAppActive } from '#/platform/appState';

export interface PermissionPrompt {
  permission: PushPermissionState;
  visible: boolean;
  loading: boolean;
  message: string;
}

export const closedPrompt: PermissionPrompt = {
  permission: 'unsupported',
  visible: false,
  loading: false,
  message: '',
};

/** Only the system settings can switch notifications on. */
export const needsSettings = (permission: PushPermissionState): boolean =>
  permission === 'settings' || permission === 'channel';

const isSettled = (permission: PushPermissionState): boolean =>
  permission === 'granted' || permission === 'unsupported';

/**
 * One stay on the screen that asks for notifications: from its focus until `end`. `onDismiss` is
 * called once, when there is nothing to ask or the user is done with it.
 */
export function startPermissionVisit(
  show: (prompt: PermissionPrompt) => void,
  onDismiss: () => void,
) {
  let prompt = closedPrompt;
  let ended = false;
  let dismissed = false;
  /** The user was sent to the settings: what is allowed there is put to use on return. */
  let enableWhenGranted = false;
  let openingSettings = false;
  /** Counts what asks for the state; only the latest answer is true. */
  let asked = 0;

  function change(changes: Partial<PermissionPrompt>): void {
    if (ended) return;
    prompt = { ...prompt, ...changes };
    show(prompt);
  }

  function dismiss(): void {
    change({ visible: false });
    if (dismissed || ended) return;
    dismissed = true;
    onDismiss();
  }

  async function read(mayOpen: boolean): Promise<void> {
    const turn = ++asked;
    const permission = await getPushPermissionState();
    if (ended || turn !== asked) return;
    change({ permission });
    if (!isSettled(permission)) return mayOpen ? change({ visible: true }) : undefined;
    dismiss();
    if (permission !== 'granted' || !enableWhenGranted) return;
    enableWhenGranted = false;
    await enablePushNotifications();
  }

  read(true).catch(dismiss);
  const stopListening = subscribeAppActive((active) => {
    if (active) read(false).catch(() => undefined);
  });

  return {
    dismiss(): void {
      if (!prompt.loading) dismiss();
    },

    async enable(): Promise<void> {
      if (prompt.loading) return;
      change({ loading: true, message: '' });
      enableWhenGranted = needsSettings(prompt.permission);
      asked += 1;
      try {
        const permission = await enablePushNotifications();
        if (ended) return;
        asked += 1;
        change({ permission });
        if (isSettled(permission)) dismiss();
        else if (permission === 'request') change({ message: t('pushPermission.denied') });
      } catch {
        change({ message: t('pushPermission.failed') });
      } finally {
        change({ loading: false });
      }
    },

    async openSettings(): Promise<void> {
      if (openingSettings) return;
      openingSettings = true;
      enableWhenGranted = true;
      try {
        await openPushNotificationSettings(prompt.permission);
      } catch {
        change({ message: t('pushPermission.failed') });
      } finally {
        openingSettings = false;
      }
    },

    end(): void {
      stopListening();
      change({ visible: false });
      ended = true;
    },
  };
}

export type PermissionVisit = ReturnType<typeof startPermissionVisit>;
