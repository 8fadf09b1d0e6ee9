import { mayBeStored } from '#/backend/http/errors';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { sameId } from '#/backend/store/ids';
import type { ChartEntry, ChartSetting, ChartTemplate, Id } from '#/backend/types';
import { inOneSession } from '#/shell/requests/inOneSession';
import {
  chartTypeOf,
  type DedicatedMetric,
  dedicatedChartDefaults,
  findAthleteChart,
  markOf,
} from './athleteCharts';

/** What is asked of the server for the athlete whose chart is looked for. */
export interface DedicatedChartOperations {
  list: () => Promise<ChartEntry[]>;
  templates: () => Promise<ChartTemplate[]>;
  /** The ids of all body metrics that can be drawn. */
  metrics: () => Promise<number[]>;
  /** Answers the id of the new chart, where the server names it. */
  create: (templateId: number, setting?: ChartSetting) => Promise<Id | undefined>;
  update: (chartId: number, setting: ChartSetting) => Promise<unknown>;
}

interface Wanted {
  /** Who is signed in: what one user starts runs one after another. */
  ownerId: Id;
  /** Whose chart it is. */
  userId: number;
  metric: DedicatedMetric;
}

const running = new Map<string, Promise<unknown>>();

/**
 * Charts that were created and have yet to get their setting: the next try goes on with them. One that was never seen
 * isn't looked for later, for the user may have put another one on the dashboard by then.
 */
const unfinished = new Map<string, Id>();

registerSignOutStep('store', () => unfinished.clear());

/** The operations of one session: they stop when another one has begun. */
function ofOneSession(operations: DedicatedChartOperations): DedicatedChartOperations {
  const run = inOneSession();
  const guard =
    <Args extends unknown[], Answer>(work: (...args: Args) => Promise<Answer>) =>
    (...args: Args): Promise<Answer> =>
      run(() => work(...args));
  return {
    list: guard(operations.list),
    templates: guard(operations.templates),
    metrics: guard(operations.metrics),
    create: guard(operations.create),
    update: guard(operations.update),
  };
}

async function createChart(
  { userId, metric }: Wanted,
  before: readonly ChartEntry[],
  { list, templates, metrics, create, update }: DedicatedChartOperations,
): Promise<ChartEntry> {
  const type = chartTypeOf(metric);
  const place = `${userId}:${metric}`;
  const chosen = metric === 'metrics' && { selected_metrics: await metrics() };
  const needed: ChartSetting = { ...dedicatedChartDefaults(metric), ...chosen };
  const ofType = (charts: readonly ChartEntry[]) =>
    charts.filter((each) => each.chart_type === type);
  let chart = ofType(before).find(({ chart_id }) => sameId(chart_id, unfinished.get(place)));
  if (!chart) {
    const template = (await templates()).find((each) => each.chart_type === type);
    if (!template) throw new Error(`Missing chart template: ${type}`);
    let id: Id | undefined;
    let silence: unknown;
    try {
      // The server gives a new chart of body metrics the rest of its setting.
      id = await create(template.id, chosen ? undefined : needed);
      if (id !== undefined) unfinished.set(place, id);
    } catch (failure) {
      if (!mayBeStored(failure)) throw failure;
      silence = failure;
    }
    const known = new Set(before.map(({ chart_id }) => chart_id));
    const added = ofType(await list()).filter(({ chart_id }) => !known.has(chart_id));
    // Somebody may have put another one on the dashboard meanwhile. An id that none of them has tells nothing.
    chart =
      added.find(({ chart_id }) => sameId(chart_id, id)) ??
      added.find((each) => markOf(each) === metric || added.length === 1);
    if (!chart) throw silence ?? new Error('Created chart was not returned');
    unfinished.set(place, chart.chart_id);
  }
  if (markOf(chart) !== metric) {
    const { chart_id } = chart;
    await update(chart_id, { ...chart.setting, ...needed });
    chart = (await list()).find((each) => each.chart_id === chart_id);
    if (!chart) throw new Error('Chart was not returned after saving settings');
  }
  unfinished.delete(place);
  return chart;
}

/**
 * The chart that belongs to an athlete's trend: one of the list, else a new one. Searches run one
 * after another, so that two screens that want the same chart don't each create it.
 */
export async function ensureDedicatedChart(
  wanted: Wanted,
  charts: readonly ChartEntry[],
  operations: DedicatedChartOperations,
): Promise<ChartEntry> {
  const found = findAthleteChart(charts, wanted.metric);
  if (found) return found;
  const owner = String(wanted.ownerId);
  const before = running.get(owner);
  const own = ofOneSession(operations);
  const search = async () => {
    await before?.catch(() => undefined);
    const list = before ? await own.list() : charts;
    return findAthleteChart(list, wanted.metric) ?? createChart(wanted, list, own);
  };
  const result = search();
  running.set(owner, result);
  try {
    return await result;
  } finally {
    if (running.get(owner) === result) running.delete(owner);
  }
}
