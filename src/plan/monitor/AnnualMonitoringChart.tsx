/*
 * Reads a user's season and its events, then shows the annual chart, an offer to create a plan, or
 * a retry button. The events can only be asked for after the season, since their range comes from
 * its first and last week.
 */
import { ApiService } from '#/backend/api/apiService';
import type { Id } from '#/backend/types';
import { Action } from '#/design/feature/Action';
import { Card } from '#/design/feature/Card';
import { Copy } from '#/design/feature/Copy';
import { t } from '#/locale/translate';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { useAnswer } from '#/shell/requests/useAnswer';
import { extractSeasonEvents, type SeasonEvent } from '../model/events';
import { type PlanWeek, readSeason } from '../model/plan';
import { addDaysISO } from '../model/planDays';
import { AnnualPerformanceMonitor } from './AnnualPerformanceMonitor';

interface AnnualMonitoringChartProps {
  userId: Id;
  onCreatePlan?: () => void;
}

interface PlanInBrief {
  weeks: PlanWeek[];
  events: SeasonEvent[];
  ctlStart: number | null;
}

async function readPlan(userId: Id): Promise<PlanInBrief> {
  const season = readSeason(await ApiService.getAtpForUser(userId));
  const weeks = season?.weeks ?? [];
  const [first, last] = [weeks[0], weeks.at(-1)];
  // No season and a season without weeks both become an empty brief. The card can thus tell a user
  // without a plan from having no data at all, for which it offers a retry.
  if (!season || !first || !last) return { weeks: [], events: [], ctlStart: null };
  // Six days on is the last day of that week: one that starts on 2025-03-20 ends on 2025-03-26.
  const end = addDaysISO(last.start_day, 6);
  const events = await ApiService.getUserEventsInRange(userId, first.start_day, end);
  return { weeks, events: extractSeasonEvents(events), ctlStart: season.plan.ctl_start };
}

/** The dashboard's card of the annual plan, or the way to one. */
export function AnnualMonitoringChart({ userId, onCreatePlan }: AnnualMonitoringChartProps) {
  const { data, loading, retry } = useAnswer({
    ask: String(userId),
    athleteId: userId,
    read: () => readPlan(userId),
  });
  const content = () => {
    if (data && data.weeks.length > 0) {
      // The key mounts a new monitor for another user, so an open guide doesn't carry over.
      return <AnnualPerformanceMonitor key={userId} userId={userId} {...data} />;
    }
    return (
      <Card>
        <Copy title>{t('performance.annualTitle')}</Copy>
        {data ? (
          <>
            <Copy muted>{t('annualPlan.noPlan')}</Copy>
            <Action main label={t('annualPlan.createPlan')} onPress={onCreatePlan} />
          </>
        ) : (
          <Action label={t('common.retry')} onPress={retry} />
        )}
      </Card>
    );
  };
  return <LoadingContent loading={loading} renderContent={content} />;
}
