/*
 * Starts and ends links to outside training services, and sends workouts to Strava. Connecting
 * fetches an address or token from the server and passes through `connecting`, which counts the
 * attempt; disconnecting goes through `remove`, so a link that is already gone is no failure.
 * Wahoo has routes of its own, and the two general cloud calls hand over to them.
 */
import { requireUserId } from '#/backend/store/ids';
import type { Answer, Id, StravaExportStatus } from '#/backend/types';
import { get, postJson, remove, tracked } from './calls';
import { serverUrl, withQuery } from './urls';

interface AuthUrl {
  auth_url?: string | null;
}

/** The services that the usage statistics tell apart. */
const COUNTED_PROVIDERS = new Set([
  'strava',
  'whoop',
  'intervals',
  'trainingpeaks',
  'suunto',
  'polar',
  'coros',
]);

/**
 * Counted after the server's reply has arrived, so a rejected call isn't reported. The event marks
 * the start of connecting, before the user has agreed to anything.
 */
const connecting = <T>(call: Promise<T>, provider: string): Promise<T> =>
  tracked(call, 'integration_connect_started', { provider });

const getWahooAuthUrl = async (userId?: Id | null): Promise<Answer<AuthUrl>> =>
  connecting(
    get<AuthUrl>(withQuery(serverUrl`/wahoo/auth`, { client: 'mobile', user_id: userId })),
    'wahoo',
  );

/**
 * Without an id the body is an empty object, not a `user_id` of null.
 */
const disconnectWahoo = async (userId?: Id | null) =>
  remove(serverUrl`/wahoo/account`, userId ? { user_id: userId } : {});

const stravaExportUrl = (workoutId: Id) =>
  serverUrl`/integrations/strava/workouts/${workoutId}/export`;

export const integrationCalls = {
  getGarminToken: async (userId: Id) =>
    connecting(
      get<string>(serverUrl`/garmin/auth/${requireUserId(userId)}?client=mobile`),
      'garmin',
    ),
  disconnectGarmin: async (userId: Id) => remove(serverUrl`/garmin/account`, { user_id: userId }),
  getWahooAuthUrl,
  disconnectWahoo,
  // A provider outside `COUNTED_PROVIDERS` is reported as `other`, while the url still carries its
  // own name.
  getCloudIntegrationAuthUrl: async (provider: string, userId: Id): Promise<Answer<AuthUrl>> =>
    provider === 'wahoo'
      ? getWahooAuthUrl(userId)
      : connecting(
          get<AuthUrl>(serverUrl`/integrations/${provider}/auth?client=mobile&user_id=${userId}`),
          COUNTED_PROVIDERS.has(provider) ? provider : 'other',
        ),
  disconnectCloudIntegration: async (provider: string, userId: Id) =>
    provider === 'wahoo'
      ? disconnectWahoo(userId)
      : remove(serverUrl`/integrations/${provider}/account`, { user_id: userId }),
  /** How far the server is with sending a workout to Strava; never an earlier answer. */
  getStravaExport: async (workoutId: Id) =>
    get<StravaExportStatus>(stravaExportUrl(workoutId), { force: true }),
  sendToStrava: async (workoutId: Id) =>
    postJson<StravaExportStatus>(stravaExportUrl(workoutId), {}),
};
