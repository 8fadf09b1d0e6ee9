/*
 * Finds a profile for the current athlete and a range, and reports it as a record, a problem or
 * nothing yet. What can be told at once is worked out while rendering; otherwise an effect asks
 * the server and stores the answer with its scope. An answer is used only while that scope is
 * still the current one.
 */
import { useEffect, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerRecord } from '#/backend/api/readers';
import { getHttpStatus } from '#/backend/http/errors';
import { sameId, validUserId } from '#/backend/store/ids';
import { useAppSelector } from '#/backend/store/store';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { isAthleteUser } from '#/workout-model/role';
import { isRunningProfile, type RunningProfile } from './profile';

/** Why there is nothing to show; also the name of the text that says so. */
type Problem = 'emptyTitle' | 'unavailable' | 'error';

interface Outcome {
  record?: RunningProfile;
  problem?: Problem;
}

export interface ProfileRange {
  start: string;
  end: string;
}

/** Of servers that don't have running profiles yet. */
const NOT_THERE = [404, 405, 501];

/** An athlete's running profile over a range: the one that came along, else the server's. */
export function useRunningProfile({ start, end }: ProfileRange, initialData: unknown) {
  // An athlete sees their own profile, any other role that of the chosen athlete.
  const athleteId = useAppSelector(({ Me, athlete }) =>
    isAthleteUser(Me?.user) ? Me?.user?.id : athlete?.id,
  );
  const [retries, setRetries] = useState(0);
  const [answered, setAnswered] = useState<{ scope: string; outcome: Outcome }>();
  const { startRead } = useRequestGuard(athleteId);
  // For example "2:2025-01-01:2025-03-31:0". A retry raises the last number, which is enough to
  // start a new request.
  const scope = [athleteId, start, end, retries].join(':');

  // Accepts a profile for just this athlete and these exact dates, whether it came along or was
  // fetched.
  const read = (data: unknown): RunningProfile | undefined =>
    isRunningProfile(data) &&
    sameId(data.athlete_id, athleteId) &&
    data.start_date === start &&
    data.end_date === end
      ? data
      : undefined;

  const known = ((): Outcome | undefined => {
    if (!validUserId(athleteId)) return { problem: 'emptyTitle' };
    // The dates are compared as text, which orders them rightly as long as they are written year
    // first, like 2025-01-01.
    if (!start || !end || start > end) return { problem: 'unavailable' };
    const record = retries === 0 ? read(initialData) : undefined;
    return record && { record };
  })();
  // The effect depends on this flag, since the outcome itself is a new object on each render.
  const isKnown = known !== undefined;

  // biome-ignore lint/correctness/useExhaustiveDependencies: the scope names all that it asks for
  useEffect(() => {
    if (isKnown || !athleteId) return;
    const { isCurrent } = startRead();
    const finish = (outcome: Outcome) => isCurrent() && setAnswered({ scope, outcome });
    ApiService.getRunningProfile(athleteId, { start_date: start, end_date: end }).then(
      (answer) => {
        const record = read(answerRecord(answer));
        finish(record ? { record } : { problem: 'unavailable' });
      },
      async (failure) => {
        // Awaiting takes time, so finish checks again whether the request is still current.
        if (!isCurrent() || (await leaveEndedSession(failure))) return;
        // A failure without a status, such as a lost connection, counts as 0 and so becomes
        // 'error'.
        const status = getHttpStatus(failure) ?? 0;
        finish({ problem: NOT_THERE.includes(status) ? 'unavailable' : 'error' });
      },
    );
  }, [scope, isKnown, initialData]);

  // After a change of scope the old answer no longer fits, so the outcome is undefined, which
  // means loading.
  const outcome = known ?? (answered?.scope === scope ? answered.outcome : undefined);
  return { athleteId, scope, outcome, retry: () => setRetries(retries + 1) };
}
