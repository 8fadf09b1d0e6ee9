import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerField } from '#/backend/api/readers';
import { isRefused } from '#/backend/http/errors';
import { useToday } from '#/backend/services/appReturn';
import { noteSaved } from '#/backend/store/saved';
import type { Id } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { createJoin } from '#/shell/requests/joinChanges';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useAnswer } from '#/shell/requests/useAnswer';
import { useLoad } from '#/shell/requests/useLoad';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { useAppReturn } from '#/shell/requests/useSignals';
import { positiveNumber } from '#/workout-model/numbers';
import type { Season } from '../model/plan';
import { readSeasonRaces } from '../season/races';
import {
  closePlan,
  followDay,
  leaveAthlete,
  openPlan,
  takeFitness,
  takePlanChange,
  takeRaces,
} from '../wizard/changes';
import { firstRaceISO, lastRaceISO, newWizard, type Wizard } from '../wizard/wizard';
import { readPlanOf, saveSeason } from './sendPlan';

/** Hands on each answer once. */
function useEach<Found>(found: Found | undefined, take: (found: Found) => void): void {
  const [taken, setTaken] = useState<Found>();
  if (found === undefined || found === taken) return;
  setTaken(() => found);
  take(found);
}

const ERROR = 'native.n28954419dfe6';

const say = (type: 'success' | 'error', title: TextKey, text2: string): void =>
  Toaster({ type, text1: t(title), text2 });

/** An athlete's season: the plan that there is, or the one that is being made. */
export function useSeasonPlan(ownerId: Id | undefined) {
  const today = useToday();
  const [wizard, setWizard] = useState(() =>
    newWizard(t('annualPlan.wizard.defaultPlanName', { year: new Date().getFullYear() }), today),
  );
  const [shownId, setShownId] = useState(ownerId);
  if (shownId !== ownerId) {
    setShownId(ownerId);
    setWizard(leaveAthlete);
  }
  if (wizard.today !== today) setWizard((before) => followDay(before, today));
  const { write, startRead, busy } = useRequestGuard(ownerId);
  const [join, beginJoin] = useState(createJoin);

  /** Whose plan is known. */
  const [knownId, setKnownId] = useState<Id>();
  const takePlan = (season: Season | null) => {
    // What is still being read is older.
    startRead();
    beginJoin(createJoin);
    setKnownId(ownerId);
    setWizard((before) => {
      if (season) return openPlan(before, season);
      return before.saved ? closePlan(before) : before;
    });
  };
  const read = () => (ownerId === undefined ? Promise.resolve(null) : readPlanOf(ownerId));
  const plan = useLoad({
    startRead,
    read,
    show: takePlan,
    wanted: ownerId !== undefined,
    about: ownerId,
  });
  const known = ownerId !== undefined && knownId === ownerId && !plan.loading && !plan.error;

  const fitness = useAnswer({
    ask: ownerId === undefined ? undefined : String(ownerId),
    athleteId: ownerId,
    read: async () => {
      const trends = answerField(await ApiService.getAthleteHome(ownerId), 'today_trends');
      return { ctl: positiveNumber(trends?.ctl) };
    },
  });
  useEach(fitness.data, ({ ctl }) => setWizard((before) => takeFitness(before, ctl)));

  const [from, to] = [firstRaceISO(wizard), lastRaceISO(wizard)];
  const range = [ownerId, from, to].join(' ');
  const races = useAnswer({
    ask: known ? range : undefined,
    about: String(ownerId),
    athleteId: ownerId,
    read: async () => ({ range, races: await readSeasonRaces(ownerId ?? '', from, to) }),
  });
  useEach(races.data, (answer) => setWizard((before) => takeRaces(before, answer.races)));

  /** Reads the plan and its races again while they are looked at; whether that went well. */
  const reload = async (): Promise<boolean> => {
    if (ownerId === undefined) return false;
    const { isCurrent } = startRead();
    try {
      const found = await Promise.all([read(), readSeasonRaces(ownerId, from, to)]);
      if (isCurrent()) {
        const [season, list] = found;
        setWizard((before) => {
          // The user has begun to edit meanwhile.
          if (!before.viewing) return before;
          return takeRaces(season ? openPlan(before, season) : closePlan(before), list);
        });
      }
      return true;
    } catch (failure) {
      const hasEnded = await leaveEndedSession(failure);
      // An athlete who has left the coach: the page says so in place of the plan.
      if (!hasEnded && isRefused(failure) && isCurrent()) void plan.load();
      return false;
    }
  };
  useAppReturn(() => {
    // A plan that isn't there yet, or couldn't be read, has its own read.
    if (wizard.viewing && known) void reload();
  });

  return {
    wizard,
    change: setWizard as (change: (wizard: Wizard) => Wizard) => void,
    loading: plan.loading || (knownId !== ownerId && !plan.error),
    error: plan.error,
    /** Asks for a plan that couldn't be read. */
    retry: plan.load,
    races: {
      loading: known && !races.error && races.data?.range !== range,
      failed: Boolean(races.error),
      retry: races.retry,
    },
    saving: busy,

    reload,

    /** What the plan's own view has saved. */
    takeChange: (part: Partial<Season>) => {
      startRead();
      setWizard((before) => takePlanChange(before, part));
    },

    save: () =>
      write(async (answer) => {
        if (ownerId === undefined) return;
        try {
          const sent = await saveSeason(wizard, ownerId, join);
          if (sent.clash) {
            if (answer.isCurrent()) setWizard(sent.clash);
            if (answer.isSameSession()) say('error', ERROR, t('annualPlan.monitor.reloaded'));
            return;
          }
          const { season, accepted, name } = sent;
          if (answer.isCurrent()) takePlan(season);
          if (!answer.isSameSession()) return;
          if (!accepted) {
            say('error', ERROR, t('annualPlan.monitor.conflict'));
            return;
          }
          noteSaved(ownerId);
          say('success', wizard.saved ? 'native.n357103b0ecb3' : 'native.nab4a381b83c6', name);
        } catch (failure) {
          const fallback = t('native.n38688d26daf7');
          await reportFailure(failure, answer, { title: ERROR, fallback });
        }
      }),

    remove: () =>
      write(async (answer) => {
        const id = wizard.saved?.season.plan.id;
        if (id === undefined) return;
        try {
          await ApiService.deleteAtp(id);
        } catch (failure) {
          const fallback = t('native.ncd0c92354ca0');
          await reportFailure(failure, answer, { title: ERROR, fallback });
          return;
        }
        if (answer.isCurrent()) takePlan(null);
        if (!answer.isSameSession()) return;
        noteSaved(ownerId);
        say('success', 'native.nc18568b2790e', t('native.n7ddc8e981f51'));
      }),
  };
}
