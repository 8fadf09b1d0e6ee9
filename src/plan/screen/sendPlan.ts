import { ApiService } from '#/backend/api/apiService';
import type { AtpBuildPayload, Id } from '#/backend/types';
import { t } from '#/locale/translate';
import { createSender } from '#/shell/requests/createSender';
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
  const found: { season?: Season | null } = {};
  await createSender()({
    async send() {
      const answer =
        planId === undefined
          ? await ApiService.createAtp(payload)
          : await ApiService.updateAtp(planId, payload);
      found.season = readSeason(answer) ?? (await readPlanOf(user_id));
    },
    async hasArrived() {
      found.season = await readPlanOf(user_id);
      return found.season !== null && isSent(found.season, payload);
    },
  });
  if (!found.season) throw new Error(t('native.n38688d26daf7'));
  return { season: found.season, accepted: true };
}
