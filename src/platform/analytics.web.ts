import type { AnalyticsClient } from './analytics';

/** The preview is not measured. */
export const openAnalytics = (
  _key: string,
  _host: string,
  _appVersion: string,
): AnalyticsClient | null => null;
