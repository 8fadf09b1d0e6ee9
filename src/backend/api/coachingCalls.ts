/*
 * Reads athletes, homes and coaches, and changes the links between them, by three routes. Reads
 * that the phone keeps go through `storedGet` under a name, and `storedCopy` or `copyAtHand` finds
 * the copy again only under that same name. Other reads, and the removal of an assistant, use the
 * shared `get` and `remove`. The remaining calls go through `direct`, which fetches the token
 * itself, sends the request and judges the body.
 */
import { acceptedBody, answeredBody, type Verdict } from '#/backend/http/acceptedBody';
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
import { anyBody, type CallOptions, copyAtHand, get, remove, storedCopy, storedGet } from './calls';
import { hasList, isRecord } from './readers';
import { serverUrl, withQuery } from './urls';

const DIRECT_TIMEOUT_MS = 15_000;

/**
 * The calls that link coaches and athletes bypass the request layer: they carry the token alone,
 * are sent even when the phone seems to be offline, and leave the read caches as they are. They fail
 * like all others.
 */
async function direct<T>(url: string, json?: object, accepts?: Verdict): Promise<Answer<T>> {
  // The token is checked before the `try`, so a missing session rejects with this very error and
  // nothing is sent.
  const token = await getStoredAuthToken();
  if (!token) throw new MissingAuthSessionError();
  // The presence of `json` decides the method, and an empty object counts as present: `{}` gives a
  // POST, leaving it out gives a GET.
  const method = json ? 'POST' : 'GET';
  const headers = { Authorization: `Bearer ${token}` };
  const request = { method, url, headers, json, timeout: DIRECT_TIMEOUT_MS } as const;
  try {
    const judge = json ? acceptedBody : answeredBody;
    // Awaiting inside the `try` matters: a failed request and a body that the judge throws on both
    // end up in `handleError`.
    return judge(await sendHttp<Answer<T>>(request), request, accepts);
  } catch (failure) {
    return RequestHandler.handleError(failure, url);
  }
}

/** Asks who has a number. That nobody has it is an answer, however the server puts it. */
const find = <T>(url: string, mobile: string): Promise<Answer<T>> =>
  direct<T>(url, { mobile }, anyBody);

/** A home has no field that is always there, but it has some. */
const tellsOfHome = ({ data }: Answer<AthleteHomeSnapshot>): boolean =>
  isRecord(data) && Object.keys(data).length > 0;

export const coachingCalls = {
  // An answer without an `athletes` list fails the check, so it can't replace the list that the
  // phone already keeps.
  getAthletes: async (options?: CallOptions<Roster>) =>
    storedGet<Roster>('athletes', serverUrl`/user/get-athletes`, options, (answer) =>
      hasList(answer, 'athletes'),
    ),
  // Uses the name under which `getAthletes` stores, and gives null when there is no copy.
  getCachedAthletes: () => storedCopy<Roster>('athletes'),
  getAthleteDetails: async (athleteId: Id, options?: CallOptions<{ details?: Athlete }>) =>
    get<{ details?: Athlete }>(serverUrl`/account/athlete-details?id=${athleteId}`, options),
  // A missing, null, zero or empty id means the user's own home: the copy is named `home:self` and
  // `user_id` is undefined. Id 12 gives `home:12` and `user_id` 12. `keptAthleteHome` builds its
  // name by the same rule, and the two must change together or the copy won't be found.
  getAthleteHome: async (userId?: Id | null, options?: CallOptions<AthleteHomeSnapshot>) =>
    storedGet<AthleteHomeSnapshot>(
      `home:${userId || 'self'}`,
      withQuery(serverUrl`/athlete/home`, { user_id: userId || undefined }),
      options,
      tellsOfHome,
    ),
  /** What the phone keeps of that, without waiting. */
  keptAthleteHome: (userId?: Id | null) => copyAtHand(`home:${userId || 'self'}`, tellsOfHome),
  getCoachDashboardOverview: async (
    date?: string | null,
    options?: CallOptions<CoachDashboardOverview>,
  ) =>
    get<CoachDashboardOverview>(withQuery(serverUrl`/coach/dashboard/overview`, { date }), options),
  getDashboardAiInsights: async (userId?: Id | null) =>
    get<{ insights?: unknown[] }>(
      withQuery(serverUrl`/ai/dashboard/insights`, { user_id: userId }),
    ),

  // A body that reports no match resolves like any other, so callers have to look at `athlete`
  // before using it.
  findAthleteByMobile: async (mobile: string) =>
    find<{ athlete?: Athlete | null }>(serverUrl`/account/find-athlete-by-mobile`, mobile),
  sendCoachRequest: async (athleteId: Id, replaceCoach = false) =>
    direct(serverUrl`/account/send-coach-request`, {
      athlete_id: athleteId,
      replace_coach: replaceCoach,
    }),
  // The empty object carries no data but makes this a POST; without it `direct` would send a GET.
  removeAthleteFromAccount: async (athleteId: Id) =>
    direct(serverUrl`/account/remove-athlete/${athleteId}`, {}),
  getRecommendedCoaches: async () =>
    direct<{ coaches?: CoachCandidate[] }>(serverUrl`/athlete/recommended-coaches`),
  findCoachByMobile: async (mobile: string) =>
    find<{ coach?: CoachCandidate | null }>(serverUrl`/athlete/find-coach-by-mobile`, mobile),
  sendAthleteCoachRequest: async (coachId: Id, replaceCoach = false) =>
    direct(serverUrl`/athlete/send-coach-request`, {
      coach_id: coachId,
      replace_coach: replaceCoach,
    }),

  // Goes through the shared `get`, unlike the other two searches by number. Encoding keeps a
  // leading plus sign, which a query would otherwise turn into a space: `+49 1` becomes
  // `%2B49%201`. With `anyBody`, an answer that names no coach is left to the caller to judge.
  searchAssistantCoachByMobile: async (mobile: string) =>
    get<{ coach?: CoachCandidate | null }>(
      `${serverUrl`/account/search-assistant-coach`}?mobile=${encodeURIComponent(mobile)}`,
      { accepts: anyBody },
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
  // `remove` turns a 404 into an empty answer, so removing the same assignment twice succeeds both
  // times.
  removeAssistantCoach: async (assignmentId: Id) =>
    remove(serverUrl`/account/assistant-assignments/${assignmentId}`),
};
