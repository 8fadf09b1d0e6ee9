import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { openAppSettings } from '#/platform/links';

/** For who has refused the location for good: only the system's settings can change that. */
export const offerLocationSettings = (
  title = t('native.ne9798cf02f27'),
  message = t('native.n53907d5fb0fd'),
): void =>
  systemAlert(title, message, [
    { text: t('native.n8d4525dba8b6'), cancel: true },
    {
      text: t('native.n6badcac8c181'),
      onPress: () => void openAppSettings().catch(() => undefined),
    },
  ]);
