/*
 * Asks whether this version of the app needs an update, fetches the survey campaign and reports
 * that a survey was shown. The version check goes through publicCalls, the survey calls through
 * the ordinary helpers.
 */
import type { Answer, Id } from '#/backend/types';
import { get, postJson, publicCalls } from './calls';
import { serverUrl, toQueryString } from './urls';

interface VersionAnswer {
  needs_update?: boolean;
  is_force?: boolean;
  latest_version?: string;
}

interface SurveyImpression {
  platform: string;
  version: string;
  revision: Id;
  display_id: string;
}

export const appCalls = {
  checkVersion: async (version: string, platform: string): Promise<VersionAnswer> => {
    // Both values are escaped by hand: version '3.14 b' leaves as 3.14%20b.
    const query = `version=${encodeURIComponent(version)}&platform=${encodeURIComponent(platform)}`;
    return publicCalls.get<VersionAnswer>(`${serverUrl`/app/check-version`}?${query}`);
  },
  /** The body itself holds the campaign. */
  getSurveyCampaign: async (
    platform: string,
    version: string,
  ): Promise<Answer<unknown> & { campaign?: unknown }> =>
    get(`${serverUrl`/survey-campaign`}?${toQueryString({ platform, version })}`),
  recordSurveyImpression: async (body: SurveyImpression) =>
    postJson(serverUrl`/survey-campaign/impressions`, body),
};
