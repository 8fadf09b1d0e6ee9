import equal from 'fast-deep-equal';
import { ApiService } from '#/backend/api/apiService';
import { getHttpStatus } from '#/backend/http/errors';
import { sameId } from '#/backend/store/ids';
import type { AtpBuildPayload, Id } from '#/backend/types';
import { t } from '#/locale/translate';
import { createSender } from '#/shell/requests/createSender';
import { inOneSession } from '#/shell/requests/inOneSession';
import type { Join } from '#/shell/requests/joinChanges';
import { planEndISO, planStartISO, readSeason, type Season, weekPhase } from '../model/plan';
import { joinEdit } from '../wizard/joinEdit';
import { buildPayload } from '../wizard/payload';
import type { Wizard } from '../wizard/wizard';

export const readPlanOf = async (userId: Id): Promise<Season | null> =>
  readSeason(await ApiService.getAtpForUser(userId));

/** What something is to be sent over. An answer without a plan may be wrong, unless the next one has none either. */
const readStanding = async (userId: Id): Promise<Season | null> =>
  (await readPlanOf(userId)) ?? readPlanOf(userId);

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

/** Whether a plan holds all of a change: one that was little changed is like the one before. */
const isChanged = (season: Season, sent: AtpBuildPayload): boolean =>
  isSent(season, sent) &&
  season.plan.training_methodology === sent.training_methodology &&
  season.plan.recovery_cycle === sent.recovery_cycle &&
  season.plan.monitoring.target_event_id === sent.target_event_id &&
  planStartISO(season.plan, season.weeks) === sent.start_date &&
  planEndISO(season.plan, season.weeks) === sent.end_date &&
  equal(
    season.weeks.map(weekPhase),
    sent.phases.flatMap(({ key, weeks }) => weeks.map(() => key)),
  );

interface Sent {
  season: Season;
  /** False where the athlete has got another plan meanwhile, which nothing was sent over. */
  accepted: boolean;
}

/** Builds a plan or changes the one of that id, unless that is gone, and says what the server has then. */
export async function sendPlan(planId: Id | undefined, payload: AtpBuildPayload): Promise<Sent> {
  const { user_id } = payload;
  const run = inOneSession();
  if (planId === undefined) {
    // A new plan takes the place of a standing one without a word.
    const season = await readStanding(user_id);
    if (season) return { season, accepted: isSent(season, payload) };
  }
  const found: { season?: Season | null } = {};
  const hasArrived = async () => {
    found.season = await readPlanOf(user_id);
    const hasAll = planId === undefined ? isSent : isChanged;
    return found.season !== null && hasAll(found.season, payload);
  };
  const send = async () => {
    const answer =
      planId === undefined
        ? await ApiService.createAtp(payload)
        : await ApiService.updateAtp(planId, payload);
    found.season = readSeason(answer) ?? (await readPlanOf(user_id));
  };
  try {
    await run(() => createSender()({ send, hasArrived }));
  } catch (failure) {
    if (planId === undefined || getHttpStatus(failure) !== 404) throw failure;
    const sent = await run(() => sendPlan(undefined, payload));
    // It stands there all the same: nobody else has made another one.
    if (!sent.accepted && sameId(sent.season.plan.id, planId)) throw failure;
    return sent;
  }
  if (!found.season) throw new Error(t('native.n38688d26daf7'));
  return { season: found.season, accepted: true };
}

type Saved = { clash: Wizard } | (Sent & { clash?: undefined; name: string });

/**
 * Saves what the wizard holds: as a new plan, or over the one that was opened as that stands there by now. A clash is
 * the wizard with both, of which nothing was sent.
 */
export async function saveSeason(wizard: Wizard, ownerId: Id, join: Join): Promise<Saved> {
  const opened = wizard.saved?.season;
  const standing = opened && (await readStanding(ownerId));
  const edit = standing ? joinEdit(wizard, standing, join) : { wizard, clash: false };
  // Nobody has seen yet what a plan holds that has taken the place of the opened one.
  const isOther = standing && !sameId(standing.plan.id, opened.plan.id);
  if (edit.clash || isOther) return { clash: edit.wizard };
  const payload = buildPayload(edit.wizard, ownerId);
  // A new one would take the place of all that stands there: only the server may say that the opened one is gone.
  const planId = (standing ?? opened)?.plan.id;
  const sent = await join.send(() => sendPlan(planId, payload));
  return { ...sent, name: payload.name };
}
