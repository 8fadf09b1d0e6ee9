/** The accounts that are linked through the server's own integrations; Garmin's has its own way. */
export const CLOUD_INTEGRATION_PROVIDERS = [
  'wahoo',
  'whoop',
  'coros',
  'suunto',
  'polar',
  'strava',
  'zepp',
] as const;

export type CloudProvider = (typeof CLOUD_INTEGRATION_PROVIDERS)[number];

export const isCloudIntegrationProvider = (value: unknown): value is CloudProvider =>
  CLOUD_INTEGRATION_PROVIDERS.includes(value as CloudProvider);

interface CloudOAuthResult {
  provider: CloudProvider;
  status: 'success' | 'error';
  message?: string;
}

/** What an approval page says in the link that leads back to the app; null for anything else. */
export function parseCloudOAuthCallback(
  params: Readonly<Record<string, unknown>> | null | undefined,
): CloudOAuthResult | null {
  const { provider, status, message } = params ?? {};
  if (!isCloudIntegrationProvider(provider)) return null;
  if (status !== 'success' && status !== 'error') return null;
  return { provider, status, ...(typeof message === 'string' && { message }) };
}
