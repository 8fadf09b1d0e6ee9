import equal from 'fast-deep-equal';
import { ApiService } from '#/backend/api/apiService';
import { answerField, answerList } from '#/backend/api/readers';
import { isRefused } from '#/backend/http/errors';
import { isCancelledRead } from '#/backend/http/readCache';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { createHeld } from '#/backend/store/held';
import { getState } from '#/backend/store/store';
import type { ChartEntry, ChartSetting } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { createAdders } from '#/shell/requests/createAdder';
import { isStored } from '#/shell/requests/sameContent';
import { type DedicatedMetric, findAthleteChart, markOf } from '../dedicated/athleteCharts';
import {
  type DedicatedChartOperations,
  ensureDedicatedChart,
} from '../dedicated/ensureDedicatedChart';
import { clampMetricTrends, metricTrendRange } from '../dedicated/metricDates';
import {
  type ChartRangeQuery,
  type ChosenRange,
  chartRangeQuery,
  type DisplayRange,
  displayRange,
  usualRange,
} from '../range/ranges';
import { allTemplates, chartsIn, extractUserCharts, keepEqual } from './chartLists';
import { handleUnauthorized } from './handleUnauthorized';
import { keepSetting, startOfRead } from './savedSettings';

interface ShownCharts {
  charts: readonly ChartEntry[];
  /** What the charts answered: another range heads them only once its own charts are there. */
  answered: { range: number; dates: DisplayRange };
  /** When they were asked for, in the order of the saves. */
  readAt: number;
  /** What a load chart borrows for its summary. */
  periodicData?: unknown;
  loading: boolean;
  error?: unknown;
  /** The template of the chart that is being added. */
  adding?: number;
}

const addOnce = createAdders<Pick<ChartEntry, 'setting'> & { id: number }>();

/** Whose charts: those of the dashboard, or the one of a trend. */
export interface ChartSubject {
  userId: number;
  metric?: DedicatedMetric;
}

const answeredBy = (range: number, query: ChartRangeQuery) => ({
  range,
  dates: displayRange(query),
});

/** All that a screen with charts asks of the server. A newer load ends the one before. */
export function createChartLoader({ userId, metric }: ChartSubject) {
  let chosen: ChosenRange = usualRange();
  const shown = createHeld<ShownCharts>({
    charts: [],
    answered: answeredBy(chosen.range, chartRangeQuery(chosen)),
    readAt: 0,
    loading: true,
  });
  let reading = new AbortController();
  let triedToMark = false;
  /** A list that was read while the server deleted them may still hold them. */
  const removed = new Set<number>();
  /** What was added and isn't on the screen, as no list could be read since. */
  let unseen = '';

  const set = (changes: Partial<ShownCharts>) => shown.set({ ...shown.get(), ...changes });

  const operationsFor = (
    request: Parameters<typeof ApiService.getCharts>[1],
  ): DedicatedChartOperations => ({
    list: async () => chartsIn(await ApiService.getCharts(userId, request)),
    templates: async () => allTemplates(await ApiService.getDefaultCharts()),
    metrics: async () => {
      const all = answerList(await ApiService.getMetricOptions(), 'metrics');
      const ids = all.filter(({ data_type }) => data_type !== 'select').map(({ id }) => Number(id));
      if (ids.length === 0) throw new Error(t('charts.noMetrics'));
      return ids;
    },
    create: async (templateId, setting) =>
      answerField(await ApiService.addChart(userId, templateId, setting), 'chart_id'),
    update: (chartId, setting) => ApiService.updateChart(chartId, { setting }),
  });

  /** From now on the trend's chart is found by its mark. It is shown also where that is refused. */
  function mark(chart: ChartEntry): void {
    if (markOf(chart) === metric || triedToMark) return;
    triedToMark = true;
    const setting = { ...chart.setting, athlete_detail_metric: metric };
    keepSetting(chart.chart_id, setting);
    void ApiService.updateChart(chart.chart_id, { setting }).catch(() => undefined);
  }

  /** Whether it ended with newer charts on the screen. */
  async function load(next: ChosenRange = chosen, force = false): Promise<boolean> {
    chosen = next;
    reading.abort();
    reading = new AbortController();
    const { signal } = reading;
    const isSameSession = captureAuthSessionScope();
    const isCurrent = () => !signal.aborted && isSameSession();
    const query = chartRangeQuery(next);
    const measured = metric === 'metrics' ? metricTrendRange(query) : undefined;
    const request = measured ?? query;
    const answered = answeredBy(next.range, query);
    const readAt = startOfRead();

    const show = (found: readonly ChartEntry[], changes?: Partial<ShownCharts>) => {
      const charts = found
        .filter(({ chart_id }) => !removed.has(chart_id))
        .map((chart) => (measured ? clampMetricTrends(chart, measured.end_date) : chart));
      set({ charts: keepEqual(shown.get().charts, charts), answered, readAt, ...changes });
    };
    const showKept = (list: readonly ChartEntry[]) => {
      const kept = metric ? findAthleteChart(list, metric) : extractUserCharts(list);
      if (kept && isCurrent()) show([kept].flat());
    };

    set({ loading: true, error: undefined });
    try {
      const onCached = (copy: Parameters<typeof chartsIn>[0]) => showKept(chartsIn(copy));
      const options = { signal, force, onCached };
      const list = chartsIn(await ApiService.getCharts(userId, request, options));
      if (!isCurrent()) return false;
      let charts = extractUserCharts(list);
      if (metric) {
        const ownerId = getState().Me?.user?.id ?? userId;
        const wanted = { ownerId, userId, metric };
        charts = [await ensureDedicatedChart(wanted, list, operationsFor(request))];
      }
      if (!isCurrent()) return false;
      for (const id of removed) {
        if (!list.some(({ chart_id }) => chart_id === id)) removed.delete(id);
      }
      const periodic = list.find(({ chart_type }) => chart_type === 'periodic_chart')?.data;
      const same = equal(shown.get().periodicData, periodic);
      const periodicData = same ? shown.get().periodicData : periodic;
      unseen = '';
      show(charts, { loading: false, ...(metric === 'readiness' && { periodicData }) });
      if (metric) charts.forEach(mark);
      return true;
    } catch (failure) {
      if (!isCurrent() || isCancelledRead(failure)) return false;
      const error = handleUnauthorized(failure) ? undefined : failure;
      set({ loading: false, error, ...(isRefused(failure) && { charts: [] }) });
      return false;
    }
  }

  /** Whether the chart was added. Without an answer the list tells. */
  async function add(templateId: number, setting?: ChartSetting): Promise<boolean> {
    if (shown.get().adding !== undefined) return false;
    const isSameSession = captureAuthSessionScope();
    const idsOf = (charts: readonly ChartEntry[]) =>
      charts.map((chart) => ({ id: chart.chart_id, setting: chart.setting }));
    const { charts, loading, error } = shown.get();
    const isRead = !loading && error === undefined;
    const key = `${userId} ${templateId} ${JSON.stringify(setting)}`;
    set({ adding: templateId });
    try {
      // Whoever doesn't see it may want to add it again.
      if (unseen !== key) {
        await addOnce(key, {
          before: isRead ? idsOf(charts) : undefined,
          known: idsOf(charts),
          send: () => ApiService.addChart(userId, templateId, setting),
          async read() {
            const request = chartRangeQuery(chosen);
            const answer = await ApiService.getCharts(userId, request, { force: true });
            const templates = allTemplates(await ApiService.getDefaultCharts());
            const type = templates.find(({ id }) => id === templateId)?.chart_type;
            // Others may have been added since an attempt that got lost.
            const isAlike = ({ chart_type }: ChartEntry) => !type || chart_type === type;
            return idsOf(extractUserCharts(chartsIn(answer)).filter(isAlike));
          },
          isIn: (added) =>
            added.some(
              // One that is being removed may still be listed.
              (chart) => !removed.has(chart.id) && (!setting || isStored(setting, chart.setting)),
            ),
        });
      }
      unseen = key;
      if (!(await load(chosen, true)) && shown.get().error) await load(chosen, true);
      if (!isSameSession()) return false;
      Toaster({ type: 'success', text1: t('native.n8f0e5fca5868') });
      return true;
    } catch (failure) {
      if (isSameSession() && !handleUnauthorized(failure)) {
        tellFailure('native.nbfd59e670971', failure);
      }
      return false;
    } finally {
      set({ adding: undefined });
    }
  }

  async function remove(chartId: number): Promise<void> {
    const isSameSession = captureAuthSessionScope();
    const before = shown.get().charts;
    removed.add(chartId);
    set({ charts: before.filter(({ chart_id }) => chart_id !== chartId) });
    try {
      await ApiService.deleteChart(chartId);
    } catch (failure) {
      removed.delete(chartId);
      if (!isSameSession()) return;
      const { charts } = shown.get();
      const at = before.findIndex(({ chart_id }) => chart_id === chartId);
      if (!charts.some(({ chart_id }) => chart_id === chartId)) {
        set({ charts: [...charts.slice(0, at), ...before.slice(at, at + 1), ...charts.slice(at)] });
      }
      tellFailure('native.nda7e4b15fca5', failure);
      void load();
    }
  }

  return {
    isAbout: (other: ChartSubject) => other.userId === userId && other.metric === metric,
    read: shown.get,
    subscribe: shown.subscribe,
    load,
    add,
    remove,
    stop: () => reading.abort(),
  };
}

function tellFailure(title: TextKey, failure: unknown): void {
  Toaster({ type: 'error', text1: t(title), text2: extractApiErrorMessage(failure, '') }, failure);
}
