import { ApiService } from '#/backend/api/apiService';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import { noteSaved } from '#/backend/store/saved';
import type { PmcChartSettings } from '#/charts/render/load/settings';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import type { PmcRecalculateDraft } from '../dedicated/ftpReturn';

/** From which constants the server builds fitness and fatigue. */
export const loadConstants = ({ pmc }: PmcChartSettings) => ({
  ctl_period: pmc.fitness_CTL_constant ?? 42,
  atl_period: pmc.fatigue_ATL_constant ?? 7,
  initial_ctl: pmc.fitness_CTL_start ?? 0,
  initial_atl: pmc.fatigue_ATL_start ?? 0,
});

/**
 * Has the server build an athlete's training load anew, once at a time. That may take minutes: the
 * sheets it is asked from can be left meanwhile.
 */
export function useRecalculation(userId: number) {
  const { busy, write } = useRequestGuard(userId);

  /** Every screen that shows the athlete hears of a success. Nothing comes of a second call meanwhile. */
  const recalculate = (
    chartId: number,
    setting: PmcChartSettings,
    { startDate, endDate, fullHistory }: PmcRecalculateDraft,
  ): Promise<RecalculationOutcome | undefined> =>
    write(async ({ isSameSession }) => {
      try {
        await ApiService.recalculateTrainingMetrics(chartId, userId, {
          start_date: startDate,
          end_date: endDate,
          full_history: fullHistory,
          ...loadConstants(setting),
        });
      } catch (failure) {
        if (!isSameSession() || (await leaveEndedSession(failure, { overForms: true }))) {
          return undefined;
        }
        return { problem: extractApiErrorMessage(failure, t('native.nb698915c6d16')) };
      }
      if (!isSameSession()) return undefined;
      noteSaved(userId);
      Toaster({ type: 'success', text1: t('native.ndb23f98dc923') });
      return {};
    });
  return { busy, recalculate };
}

interface RecalculationOutcome {
  /** Why it failed. */
  problem?: string;
}

export type Recalculation = ReturnType<typeof useRecalculation>;

export const tellRecalculationFailed = (reason: string): void =>
  Toaster({ type: 'error', text1: t('native.nb698915c6d16'), text2: reason });
