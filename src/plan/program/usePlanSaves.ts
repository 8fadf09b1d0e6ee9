import { ApiService } from '#/backend/api/apiService';
import { answerRecord } from '#/backend/api/readers';
import { getHttpStatus } from '#/backend/http/errors';
import { noteSaved } from '#/backend/store/saved';
import type { AtpMonitoring } from '#/backend/types';
import { Toaster } from '#/shell/chrome/Toaster';
import { createJoin, type Join } from '#/shell/requests/joinChanges';
import { showFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { type PlanWeek, readPlanWeek, readSeasonPlan, type SeasonPlan } from '../model/plan';
import { type PlanText, planText } from './loadTexts';

interface PlanSaves {
  atp: SeasonPlan;
  weeks: readonly PlanWeek[];
  onPlanUpdated: (plan: SeasonPlan) => void;
  onWeeksUpdated: (weeks: PlanWeek[]) => void;
  /** Reads the plan again beneath the view; true once that is done. */
  onReload: () => Promise<boolean>;
}

const CONFLICT = 409;

/** One line, with the text of that name. */
export const say = (name: PlanText): void =>
  Toaster({ type: name === 'saved' ? 'success' : 'error', text1: planText(name) });

/** What the program view changes of a plan, one save at a time. */
export function usePlanSaves({ atp, weeks, onPlanUpdated, onWeeksUpdated, onReload }: PlanSaves) {
  const { busy, write } = useRequestGuard(atp.user_id, atp.id);

  /** `show` takes over what the server has stored now, and fails when its answer doesn't say. */
  const save = (send: () => Promise<() => void>) =>
    write(async (answer) => {
      try {
        const show = await send();
        noteSaved(atp.user_id);
        if (answer.isCurrent()) show();
        if (answer.isSameSession()) say('saved');
      } catch (failure) {
        // Nothing is kept for whoever has gone on.
        const title = 'native.n38688d26daf7';
        await showFailure(failure, answer, () => explain(failure), { title });
      }
    });

  const explain = async (failure: unknown): Promise<void> => {
    if (getHttpStatus(failure) !== CONFLICT) say('saveFailed');
    else say((await onReload()) ? 'reloaded' : 'conflict');
  };

  return {
    busy,
    /** Only what was changed is sent, with the revision that it was changed on. */
    saveMonitoring: (
      change: Omit<AtpMonitoring, 'revision'>,
      { saved, join = createJoin() }: { saved?: () => void; join?: Join } = {},
    ) =>
      save(async () => {
        const { revision } = atp.monitoring;
        const body = { ...change, revision };
        const answer = await join.send(() => ApiService.updateAtpMonitoring(atp.id, body));
        const stored = answerRecord(answer)?.atp;
        if (!stored) throw new Error('The answer holds no plan');
        return () => {
          onPlanUpdated(readSeasonPlan(stored));
          saved?.();
        };
      }),
    saveLoad: (weekId: number, load: number, saved: () => void) =>
      save(async () => {
        const answer = await ApiService.updateAtpWeek(atp.id, weekId, load);
        const stored = readPlanWeek(answerRecord(answer)?.week);
        if (!stored) throw new Error('The answer holds no week');
        return () => {
          onWeeksUpdated(weeks.map((week) => (week.id === stored.id ? stored : week)));
          saved();
        };
      }),
  };
}
