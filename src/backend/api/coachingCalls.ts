import { sendHttp } from '#/backend/http/client';
import { MissingAuthSessionError } from '#/backend/http/errors';
import { RequestHandler } from '#/backend/http/requestHandler';
import { getStoredAuthToken } from '#/backend/session/authSession';
import type {
  Answer,
  AssistantAssignment,
  AssistantPermissions,
  Athlete,
  AthleteHomeSnapshot,
  CoachCandidate,
  CoachDashboardOverview,
  Id,
  Roster,
} from '#/backend/types';
import { type CallOptions, type CopyOptions, get, remove, storedCopy, storedGet } from './calls';
import { serverUrl, withQuery } from './urls';

const DIRECT_TIMEOUT_MS = 15_000;

/**
 * The calls that link coaches and athletes bypass the request layer: they carry the token alone,
 * are sent even when the phone seems to be offline, and leave the read caches as they are.
 */
async function direct<T>(url: string, json?: object): Promise<Answer<T>> {
  const token = await getStoredAuthToken();
  if (!token) throw new MissingAuthSessionError();
  const { data } = await sendHttp<Answer<T>>({
    method: json ? 'POST' : 'GET',
    url,
    headers: { Accept: 'application/json', Authorization: `Bearer ${token}` },
    json,
    timeout: DIRECT_TIMEOUT_MS,
  });
  return data;
}

/** The same, failing like the calls of the request layer. */
const directPost = <T>(url: string, json: object): Promise<Answer<T>> =>
  direct<T>(url, json).catch((failure) => {
    if (failure instanceof MissingAuthSessionError) throw failure;
    return RequestHandler.handleError(failure, url);
  });

export const coachingCalls = {
  getAthletes: async (options?: CallOptions<Roster>) =>
    storedGet<Roster>('athletes', serverUrl`/user/get-athletes`, options),
  getCachedAthletes: () => storedCopy<Roster>('athletes'),
  getAthleteDetails: async (athleteId: Id) =>
    get<{ details?: Athlete }>(serverUrl`/account/athlete-details?id=${athleteId}`),
  getAthleteHome: async (userId?: Id | null, options?: CopyOptions<AthleteHomeSnapshot>) =>
    storedGet<AthleteHomeSnapshot>(
      `home:${userId || 'self'}`,
      withQuery(serverUrl`/athlete/home`, { user_id: userId || undefined }),
      options,
    ),
  getCoachDashboardOverview: async (date?: string | null) =>
    get<CoachDashboardOverview>(withQuery(serverUrl`/coach/dashboard/overview`, { date })),
  getDashboardAiInsights: async (userId?: Id | null) =>
    get<{ insights?: unknown[] }>(
      withQuery(serverUrl`/ai/dashboard/insights`, { user_id: userId }),
    ),

  findAthleteByMobile: async (mobile: string) =>
    directPost<{ athlete?: Athlete | null }>(serverUrl`/account/find-athlete-by-mobile`, {
      mobile,
    }),
  sendCoachRequest: async (athleteId: Id, replaceCoach = false) =>
    directPost(serverUrl`/account/send-coach-request`, {
      athlete_id: athleteId,
      replace_coach: replaceCoach,
    }),
  removeAthleteFromAccount: async (athleteId: Id) =>
    directPost(serverUrl`/account/remove-athlete/${athleteId}`, {}),
  getRecommendedCoaches: async () =>
    direct<{ coaches?: CoachCandidate[] }>(serverUrl`/athlete/recommended-coaches`),
  findCoachByMobile: async (mobile: string) =>
    directPost<{ coach?: CoachCandidate | null }>(serverUrl`/athlete/find-coach-by-mobile`, {
      mobile,
    }),
  sendAthleteCoachRequest: async (coachId: Id, replaceCoach = false) =>
    directPost(serverUrl`/athlete/send-coach-request`, {
      coach_id: coachId,
      replace_coach: replaceCoach,
    }),

  searchAssistantCoachByMobile: async (mobile: string) =>
    get<{ coach?: CoachCandidate | null }>(
      `${serverUrl`/account/search-assistant-coach`}?mobile=${encodeURIComponent(mobile)}`,
    ),
  getAthleteAssistantCoaches: async (athleteId: Id) =>
    get<{ assignments?: AssistantAssignment[] }>(
      serverUrl`/account/assistant-assignments/athlete/${athleteId}`,
    ),
  addAssistantCoach: async (body: {
    athlete_id: Id;
    assistant_coach_id: Id;
    permissions: AssistantPermissions;
  }) => direct(serverUrl`/account/assistant-assignments`, body),
  removeAssistantCoach: async (assignmentId: Id) =>
    remove(serverUrl`/account/assistant-assignments/${assignmentId}`),
};
