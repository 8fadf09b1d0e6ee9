import { isAccepted, type Verdict } from '#/backend/http/acceptedBody';
import { notifyAthleteDataChanged } from '#/backend/services/changeBus';
import type {
  AdvancedPerformance,
  Answer,
  AthleteZones,
  ChartCategories,
  ChartEntry,
  ChartSetting,
  ComparisonBody,
  Id,
  PeakRecord,
  PowerCurvePoint,
} from '#/backend/types';
import {
  answered,
  type CallOptions,
  copyAtHand,
  get,
  getList,
  LONG_TIMEOUT_MS,
  patch,
  postForm,
  postJson,
  remove,
  storedGet,
  tracked,
} from './calls';
import { answerField, answerRecord } from './readers';
import { type RecordHistoryFilters, recordHistoryQuery } from './recordHistoryQuery';
import { serverUrl, toQueryString, withQuery } from './urls';

interface ChartTemplates {
  charts?: ChartCategories;
}

/** Any other answer would be kept for an hour, and no chart could be added. */
const tellsOfTemplates: Verdict = (body) =>
  isAccepted(body) && answerField(body as Answer<ChartTemplates>, 'charts') !== undefined;

interface DateRange {
  start_date?: string;
  end_date?: string;
}

/** Tells who shows the zones of that athlete, or of any, and counts the change. */
const zonesChanged = <T>(
  call: Promise<T>,
  action: 'calculate' | 'labels' | 'custom',
  athleteId?: Id,
): Promise<T> =>
  tracked(
    answered(call, () => notifyAthleteDataChanged(athleteId)),
    'zone_settings_saved',
    { action },
  );

const zoneCalls = {
  getAthleteZones: async (userId: Id, options?: CallOptions<AthleteZones>) =>
    storedGet<AthleteZones>(
      `zones:${userId}`,
      serverUrl`/account/athlete-zones/user/${userId}`,
      options,
    ),
  /** What the phone keeps of that, without waiting. */
  keptAthleteZones: (userId: Id) => copyAtHand<AthleteZones>(`zones:${userId}`),
  calculateUserZones: async (userId: Id, body: object) =>
    zonesChanged(patch(serverUrl`/user/${userId}/calculate-zones`, body), 'calculate', userId),
  calculateAthleteOwnZones: async (body: object) =>
    zonesChanged(patch(serverUrl`/athlete/user/calculate-zones`, body), 'calculate'),
  updateZoneLabels: async (userId: Id, body: object) =>
    zonesChanged(patch(serverUrl`/user/${userId}/update-zone-labels`, body), 'labels', userId),
  updateAthleteOwnZoneLabels: async (body: object) =>
    zonesChanged(patch(serverUrl`/athlete/user/update-zone-labels`, body), 'labels'),
  createAthleteZones: async (userId: Id, body: object) =>
    zonesChanged(
      postForm(serverUrl`/account/create-athlete-zones/${userId}`, body),
      'custom',
      userId,
    ),
  createAthleteOwnZones: async (body: object) =>
    zonesChanged(postForm(serverUrl`/athlete/user/create-zones`, body), 'custom'),
};

const chartCalls = {
  getCharts: async (
    userId: Id,
    { start_date, end_date, range }: DateRange & { range?: number },
    options?: CallOptions<ChartEntry[]>,
  ) =>
    getList<ChartEntry[]>(
      withQuery(serverUrl`/chart/all-charts/user/${userId}`, { start_date, end_date, range }),
      { timeout: LONG_TIMEOUT_MS, ...options },
    ),
  getDefaultCharts: async () =>
    get<ChartTemplates>(serverUrl`/chart/default-chart`, { accepts: tellsOfTemplates }),
  updateChart: async (chartId: Id, body: { setting: ChartSetting }) =>
    patch(serverUrl`/chart/chart-setting/${chartId}`, body),
  updatePriority: async (body: { priorities: { id: Id; index: number }[] }) =>
    patch(serverUrl`/chart/chart-priority`, body),
  addChart: async (userId: Id, chartTypeId: Id, setting?: ChartSetting | null) =>
    postForm<{ chart_id?: number }>(
      serverUrl`/chart/create-user-chart/${chartTypeId}/user/${userId}`,
      setting ? { setting } : undefined,
    ),
  deleteChart: async (chartId: Id) => remove(serverUrl`/chart/user-charts/${chartId}`),
  recalculateTrainingMetrics: async (
    chartId: Id,
    userId: Id,
    body: {
      start_date: string;
      end_date: string;
      full_history: boolean;
      ctl_period?: number;
      atl_period?: number;
      initial_ctl?: number;
      initial_atl?: number;
    },
  ) =>
    postForm(
      serverUrl`/chart/recalculate-training-metrics/${chartId}/user/${userId}`,
      body,
      LONG_TIMEOUT_MS,
    ),
  getChartsSelectedDateEvents: async (userId: Id, start: string, end?: string | null) =>
    get<{ workouts?: unknown[]; workout?: unknown }>(
      end && end !== start
        ? serverUrl`/chart/date-items/user/${userId}?start_date=${start}&end_date=${end}`
        : serverUrl`/chart/date-items/user/${userId}?date=${start}`,
    ),
};

const curve = <T>(url: string, options?: CallOptions<T>) =>
  get<T>(url, { timeout: LONG_TIMEOUT_MS, ...options });

const curveCalls = {
  getPowerDurationCurve: async (
    userId: Id,
    params?: object,
    options?: CallOptions<{ curve?: PowerCurvePoint[] }>,
  ) =>
    curve<{ curve?: PowerCurvePoint[] }>(
      withQuery(serverUrl`/analyze/power-duration-curve/user/${userId}`, params),
      options,
    ),
  getAdvancedPerformance: async (
    userId: Id,
    params?: DateRange & { eftp_min_duration?: number },
    options?: CallOptions<AdvancedPerformance>,
  ) =>
    curve<AdvancedPerformance>(
      withQuery(serverUrl`/analyze/advanced-performance/user/${userId}`, params),
      options,
    ),
  getRunningProfile: async (athleteId: Id, params?: DateRange & { period?: string }) =>
    curve<Record<string, unknown>>(
      `${serverUrl`/athletes/${athleteId}/running-profile`}?${toQueryString(params)}`,
    ),
  getRecordHistory: async (
    userId: Id,
    filters?: RecordHistoryFilters,
    options?: CallOptions<PeakRecord[]>,
  ) =>
    getList<PeakRecord[]>(
      withQuery(serverUrl`/records/history/user/${userId}`, recordHistoryQuery(filters)),
      options,
    ),
  /** Where an athlete's record stands among those of others. */
  getRecordComparison: async <T extends object>(
    userId: Id,
    params: object,
    options?: CallOptions<T>,
  ) =>
    answerRecord<T>(
      await get<T>(withQuery(serverUrl`/records/comparison/user/${userId}`, params), options),
    ),
};

const comparisonCalls = {
  listComparisons: async (
    userId: Id,
    params?: object | null,
    options?: CallOptions<{ items?: object[] }>,
  ) =>
    getList<{ items?: object[] }>(
      withQuery(serverUrl`/comparisons/user/${userId}`, params),
      options,
      'items',
    ),
  createComparison: async (userId: Id, body: ComparisonBody) =>
    postJson(serverUrl`/comparisons/user/${userId}`, body),
  deleteComparison: async (comparisonId: Id) => remove(serverUrl`/comparisons/${comparisonId}`),
};

export const analysisCalls = { ...zoneCalls, ...chartCalls, ...curveCalls, ...comparisonCalls };
