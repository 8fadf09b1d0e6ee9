import { connectLocale } from '#/backend/services/localeChoice';
import { DebugLogger } from '#/backend/services/logger';
import {
  displayRemoteMessageNotification,
  handleLocalNotificationBackgroundEvent,
} from '#/backend/services/push';
import { startLocale } from '#/locale/startLocale';
import { t } from '#/locale/translate';
import { nameAlertButton } from '#/platform/alert';
import { registerForegroundService } from '#/platform/foregroundService';
import { onBackgroundNotificationEvent } from '#/platform/notifications';
import { onBackgroundMessage } from '#/platform/pushMessages';
import { registerRoot } from '#/platform/root';
import { App } from './App';
import { developerPage } from './developerPage';
import { ERROR_REPORTS_URL } from './errorReports';
import { preloadTabs } from './tabScreen';

/** The name under which the phone's host starts the app, and the one people read. */
export const appNames = { name: 'Xelto', displayName: 'Xeltora' };

connectLocale();
void startLocale();
nameAlertButton(() => t('native.n313cbecb4dd3'));
DebugLogger.init();
DebugLogger.configure({ reportEndpoint: ERROR_REPORTS_URL });

// Registered before any screen exists: the phone may start the app for a message alone.
onBackgroundMessage(displayRemoteMessageNotification);
onBackgroundNotificationEvent(handleLocalNotificationBackgroundEvent);
registerForegroundService();

preloadTabs();
registerRoot(appNames.name, developerPage() ?? App);
