import { parseCloudOAuthCallback } from '#/devices/connections/accounts/cloudProviders';
import type { IntegrationCallbackParams } from '#/shell/navigation/routeParams';

interface IntegrationResult {
  param: keyof IntegrationCallbackParams;
  /** The account's key in the user's `connected_apps`. */
  key: string;
  name: string;
  /** The page says that the user or the service refused. */
  refused: boolean;
  message?: string;
}

const LONGEST_MESSAGE = 200;

/** Anybody can write such a link: its words are shown as one plain line. */
const plainLine = (text: string | undefined): string | undefined =>
  text
    ?.replace(/[\s\p{Cc}\u202A-\u202E\u2066-\u2069]+/gu, ' ')
    .trim()
    .slice(0, LONGEST_MESSAGE);

/** What the page on which an account was linked has to say, as far as it is to be believed. */
export function readIntegrationResult({
  garminCallback,
  wahooCallback,
  cloudIntegrationCallback,
}: IntegrationCallbackParams = {}): IntegrationResult | null {
  if (garminCallback) {
    return { param: 'garminCallback', key: 'garmin', name: 'Garmin', refused: false };
  }
  if (wahooCallback) {
    const refused = wahooCallback.status !== 'success';
    const message = plainLine(wahooCallback.message);
    return { param: 'wahooCallback', key: 'wahoo', name: 'Wahoo', refused, message };
  }
  const result = parseCloudOAuthCallback(cloudIntegrationCallback);
  if (!result) return null;
  const { provider: key, status, message } = result;
  return {
    param: 'cloudIntegrationCallback',
    key,
    name: key.toUpperCase(),
    refused: status === 'error',
    message: plainLine(message),
  };
}
