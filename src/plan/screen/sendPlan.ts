import { ApiService } from '#/backend/api/apiService';
import { getHttpStatus } from '#/backend/http/errors';
import type { AtpBuildPayload, Id } from '#/backend/types';
import { t } from '#/locale/translate';
import { readSeason, type Season } from '../model/plan';

export const readPlanOf = async (userId: Id): Promise<Season | null> =>
  readSeason(await ApiService.getAtpForUser(userId));

/** Whether a plan is the one that was sent. */
function isSent({ plan, weeks }: Season, sent: AtpBuildPayload): boolean {
  const loads = sent.phases.flatMap((phase) => phase.weeks);
  return (
    plan.name === sent.name &&
    plan.ctl_constant === sent.ctl_target &&
    weeks.length === loads.length &&
    weeks.every(({ volume }, index) => volume === loads[index])
  );
}

interface Sent {
  season: Season;
  /** False where the athlete has got another plan meanwhile, which nothing was sent over. */
  accepted: boolean;
}

/** Builds a plan or changes the one of that id, and says what the server has then. */
export async function sendPlan(planId: Id | undefined, payload: AtpBuildPayload): Promise<Sent> {
  const { user_id } = payload;
  if (planId === undefined) {
    // A new plan takes the place of a standing one without a word.
    const season = await readPlanOf(user_id);
    if (season) return { season, accepted: isSent(season, payload) };
  }
  try {
    const answer =
      planId === undefined
        ? await ApiService.createAtp(payload)
        : await ApiService.updateAtp(planId, payload);
    const season = readSeason(answer) ?? (await readPlanOf(user_id));
    if (season) return { season, accepted: true };
  } catch (failure) {
    if (getHttpStatus(failure) !== undefined) throw failure;
    // Without an answer it may have arrived all the same.
    const season = await readPlanOf(user_id).catch(() => null);
    if (season && isSent(season, payload)) return { season, accepted: true };
    throw failure;
  }
  throw new Error(t('native.n38688d26daf7'));
}
