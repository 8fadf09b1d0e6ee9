import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { persistAuthToken } from '#/backend/session/authSession';
import type { ChartEntry } from '#/backend/types';
import { usualRange } from '../range/ranges';
import { type ChartSubject, createChartLoader } from './chartLoader';
import { withNewestSetting } from './savedSettings';

const refused = (status?: number) => new ApiError('refused', '', { status });
const weeks = (range: number) => ({ ...usualRange(), range });

/** The charts of the server. */
let stored: ChartEntry[];
let nextId: number;

beforeEach(async () => {
  await persistAuthToken('the token of a session');
  stored = [];
  nextId = 100;
  vi.spyOn(ApiService, 'getCharts').mockImplementation(async () => ({
    data: structuredClone(stored),
  }));
  vi.spyOn(ApiService, 'getDefaultCharts').mockResolvedValue({
    data: { charts: { all: [{ id: 7, chart_type: 'metrics_chart' }] } },
  });
  vi.spyOn(ApiService, 'getMetricOptions').mockResolvedValue({
    data: { metrics: [{ id: 4 }, { id: 5, data_type: 'select' }] },
  } as never);
  vi.spyOn(ApiService, 'addChart').mockImplementation(async (_user, _template, setting) => {
    nextId += 1;
    stored.push({ chart_id: nextId, chart_type: 'metrics_chart', setting });
    return {};
  });
  vi.spyOn(ApiService, 'updateChart').mockImplementation(async (id, { setting }) => {
    stored = stored.map((chart) => (chart.chart_id === id ? { ...chart, setting } : chart));
    return {};
  });
});
afterEach(() => vi.useRealTimers());

function start(subject: Partial<ChartSubject> = {}) {
  const loader = createChartLoader({ userId: 3, ...subject });
  const ids = () => loader.read().charts.map(({ chart_id }) => chart_id);
  return { loader, ids };
}
const chart = (chart_id: number, more?: Partial<ChartEntry>): ChartEntry => ({
  chart_id,
  chart_type: 'power_profile',
  data: { report: [chart_id] },
  ...more,
});

it('heads the charts with the days that they answered, not with those asked for last', async () => {
  const { loader, ids } = start();
  stored = [chart(1)];
  await loader.load(weeks(7));
  vi.mocked(ApiService.getCharts).mockRejectedValueOnce(refused());
  await loader.load(weeks(730));
  expect(loader.read()).toMatchObject({ answered: { range: 7 }, loading: false });
  expect(loader.read().error).toBeInstanceOf(Error);
  expect(ids()).toEqual([1]);
  await loader.load();
  expect(loader.read()).toMatchObject({ answered: { range: 730 }, error: undefined });
});

it('drops an answer that a newer load has overtaken', async () => {
  const { loader, ids } = start();
  let late: (answer: object) => void = () => {};
  vi.mocked(ApiService.getCharts).mockReturnValueOnce(new Promise((resolve) => (late = resolve)));
  const first = loader.load(weeks(7));
  stored = [chart(2)];
  await loader.load(weeks(30));
  late({ data: [chart(1)] });
  expect(await first).toBe(false);
  expect(ids()).toEqual([2]);
});

it('keeps what is the same, so that nothing of it is drawn again', async () => {
  const { loader } = start();
  stored = [chart(1), chart(2)];
  await loader.load();
  const before = loader.read().charts;
  await loader.load();
  expect(loader.read().charts).toBe(before);
  stored = [chart(1), chart(2, { setting: { group_count: 4 } })];
  await loader.load();
  const [first, second] = loader.read().charts;
  expect(first).toBe(before[0]);
  expect(second).not.toBe(before[1]);
  expect(second?.data).toBe(before[1]?.data);
});

it('leaves out a removed chart that a late list still has, and brings back one that stays', async () => {
  const { loader, ids } = start();
  stored = [chart(1), chart(2)];
  await loader.load();
  let answer: () => void = () => {};
  const deleting = vi.spyOn(ApiService, 'deleteChart');
  deleting.mockReturnValueOnce(new Promise((resolve) => (answer = () => resolve({}))));
  const removal = loader.remove(1);
  expect(ids()).toEqual([2]);
  await loader.load();
  expect(ids()).toEqual([2]);
  answer();
  await removal;

  deleting.mockRejectedValueOnce(refused(500));
  vi.mocked(ApiService.getCharts).mockRejectedValueOnce(refused(500));
  await loader.remove(2);
  expect(ids()).toEqual([2]);
});

it('asks the list whether a chart was added when no answer came', async () => {
  const { loader, ids } = start();
  await loader.load();
  vi.mocked(ApiService.addChart).mockImplementationOnce(async () => {
    stored.push(chart(9, { chart_type: 'metrics_chart' }));
    throw refused();
  });
  expect(await loader.add(7)).toBe(true);
  expect(ids()).toEqual([9]);
  vi.mocked(ApiService.addChart).mockRejectedValueOnce(refused(422));
  expect(await loader.add(7)).toBe(false);
});

it.each([
  ['distance', true],
  ['total_time', false],
])('takes a chart of %s for that of the distance which got lost: %s', async (listed, said) => {
  const setting = (workout_summery_types: string, show_workout_summery: unknown) =>
    ({ workout_summery: { workout_summery_types, show_workout_summery } }) as ChartEntry['setting'];
  const { loader } = start();
  await loader.load();
  vi.mocked(ApiService.addChart).mockImplementationOnce(async () => {
    // Servers write a mark in their own way.
    stored.push(chart(9, { chart_type: 'metrics_chart', setting: setting(listed, 1) }));
    throw refused();
  });
  expect(await loader.add(7, setting('distance', true) ?? undefined)).toBe(said);
});

it('takes no chart for a new one that stood there before the list could be read', async () => {
  const { loader } = start();
  stored = [chart(12, { chart_type: 'metrics_chart' })];
  vi.mocked(ApiService.getCharts).mockRejectedValueOnce(refused());
  await loader.load();
  vi.mocked(ApiService.addChart).mockRejectedValueOnce(refused());
  expect(await loader.add(7)).toBe(false);
});

it('adds a chart once, also when neither the answer came nor the list, and the screen was opened anew', async () => {
  const { loader } = start();
  await loader.load();
  vi.mocked(ApiService.addChart).mockImplementationOnce(async () => {
    stored.push(chart(9));
    throw refused(502);
  });
  vi.mocked(ApiService.getCharts).mockRejectedValueOnce(refused());
  expect(await loader.add(8)).toBe(false);
  const { loader: next } = start();
  await next.load();
  expect(await next.add(8)).toBe(true);
  expect(ApiService.addChart).toHaveBeenCalledOnce();
});

it('adds a chart once that nobody sees because the next list doesn’t come', async () => {
  const { loader, ids } = start({ userId: 4 });
  await loader.load();
  vi.mocked(ApiService.getCharts).mockRejectedValueOnce(refused()).mockRejectedValueOnce(refused());
  expect(await loader.add(7)).toBe(true);
  expect(ids()).toEqual([]);
  expect(await loader.add(7)).toBe(true);
  expect(ids()).toEqual([101]);
  // Another one is meant by whoever sees it.
  await loader.add(7);
  expect(ids()).toEqual([101, 102]);
});

it('takes no chart that is being removed for the new one', async () => {
  const { loader } = start();
  stored = [chart(1, { chart_type: 'metrics_chart' })];
  await loader.load();
  vi.spyOn(ApiService, 'deleteChart').mockReturnValueOnce(new Promise(() => {}));
  void loader.remove(1);
  vi.mocked(ApiService.addChart).mockRejectedValueOnce(refused(503));
  expect(await loader.add(7)).toBe(false);
});

it('takes no chart of another kind for one that got lost', async () => {
  const all = [
    { id: 7, chart_type: 'metrics_chart' },
    { id: 8, chart_type: 'periodic_chart' },
  ];
  vi.mocked(ApiService.getDefaultCharts).mockResolvedValue({ data: { charts: [all] } });
  const { loader } = start();
  await loader.load();
  vi.mocked(ApiService.addChart).mockRejectedValueOnce(refused(502));
  vi.mocked(ApiService.getCharts).mockRejectedValueOnce(refused());
  expect(await loader.add(8)).toBe(false);
  expect(await loader.add(7)).toBe(true);
  expect(await loader.add(8)).toBe(true);
  expect(vi.mocked(ApiService.addChart).mock.calls.map(([, id]) => id)).toEqual([8, 7, 8]);
});

it('shows a chart that can serve as a trend at once and marks it whether or not that works', async () => {
  const { loader, ids } = start({ metric: 'distance' });
  const summary = (workout_summery_types: string) => ({
    workout_summery: { workout_summery_types },
  });
  stored = [
    chart(1, { chart_type: 'periodic_chart', setting: { athlete_detail_metric: 'time' } }),
    chart(2, { chart_type: 'periodic_chart', setting: summary('distance') }),
  ];
  vi.mocked(ApiService.updateChart).mockRejectedValueOnce(refused(403));
  expect(await loader.load()).toBe(true);
  expect(ids()).toEqual([2]);
  expect(loader.read().error).toBeUndefined();
  expect(ApiService.getCharts).toHaveBeenCalledTimes(1);
  // The next change of its setting keeps the mark.
  const [shown] = loader.read().charts;
  expect(shown && withNewestSetting(shown, loader.read().readAt).setting).toEqual({
    ...summary('distance'),
    athlete_detail_metric: 'distance',
  });
});

it('creates the chart of a trend once, however often the steps after that fail', async () => {
  const { loader, ids } = start({ metric: 'metrics' });
  vi.mocked(ApiService.addChart).mockImplementationOnce(async () => {
    stored.push({ chart_id: 50, chart_type: 'metrics_chart', setting: { unit: 'kg' } });
    throw refused();
  });
  const marking = vi.mocked(ApiService.updateChart);
  marking.mockRejectedValueOnce(refused(500)).mockRejectedValueOnce(refused());
  expect(await loader.load()).toBe(false);
  expect(await loader.load()).toBe(false);
  expect(await loader.load()).toBe(true);
  expect(ids()).toEqual([50]);
  expect(stored).toEqual([
    {
      chart_id: 50,
      chart_type: 'metrics_chart',
      setting: { unit: 'kg', athlete_detail_metric: 'metrics', selected_metrics: [4] },
    },
  ]);
});

it('never takes a chart of the dashboard for that of a trend which got lost', async () => {
  const { loader, ids } = start({ metric: 'metrics' });
  vi.mocked(ApiService.addChart).mockRejectedValueOnce(refused());
  expect(await loader.load()).toBe(false);
  const own = chart(60, { chart_type: 'metrics_chart', setting: { selected_metrics: [5] } });
  stored = [own];
  expect(await loader.load()).toBe(true);
  expect(ids()).toEqual([101]);
  expect(stored[0]).toEqual(own);
});

it('goes on with the chart of a trend that was made before a list failed', async () => {
  const { loader, ids } = start({ metric: 'metrics' });
  vi.mocked(ApiService.addChart).mockImplementationOnce(async () => {
    stored = [chart(61, { chart_type: 'metrics_chart' })];
    vi.mocked(ApiService.getCharts).mockRejectedValueOnce(refused());
    return { data: { chart_id: 61 } };
  });
  expect(await loader.load()).toBe(false);
  expect(await loader.load()).toBe(true);
  expect(ids()).toEqual([61]);
});

it('finds the new chart of a trend also where the server names its template instead', async () => {
  const { loader, ids } = start({ metric: 'metrics' });
  // Its number is that of another chart.
  const theirs = chart(7);
  stored = [theirs];
  const adding = vi.mocked(ApiService.addChart);
  adding.mockImplementationOnce(async () => {
    stored = [theirs, chart(61, { chart_type: 'metrics_chart' })];
    return { data: { chart_id: 7 } };
  });
  expect(await loader.load()).toBe(true);
  expect(ids()).toEqual([61]);
  expect(stored[0]).toEqual(theirs);
});

it.each([
  ['is named', { chart_id: 61 }],
  ['isn’t named', undefined],
])(
  'leaves a chart alone that somebody adds while that of a trend is made, which %s',
  async (_, data) => {
    const { loader } = start({ metric: 'metrics' });
    const theirs = chart(60, { chart_type: 'metrics_chart', setting: { selected_metrics: [5] } });
    vi.mocked(ApiService.addChart).mockImplementationOnce(async () => {
      stored = [theirs, chart(61, { chart_type: 'metrics_chart' })];
      return { data };
    });
    expect(await loader.load()).toBe(data !== undefined);
    expect(stored[0]).toEqual(theirs);
  },
);

it('lets two screens that want the same new chart share it', async () => {
  const screens = [start({ metric: 'metrics' }), start({ metric: 'metrics' })];
  await Promise.all(screens.map(({ loader }) => loader.load()));
  expect(screens.map(({ ids }) => ids())).toEqual([[101], [101]]);
  expect(stored).toHaveLength(1);
});

it.each(['getCharts', 'getMetricOptions'] as const)(
  'writes nothing for a user who has signed in during %s',
  async (step) => {
    const { loader } = start({ metric: 'metrics' });
    vi.mocked(ApiService[step]).mockImplementationOnce(async () => {
      await persistAuthToken('the token of another session');
      return { data: step === 'getCharts' ? [] : { metrics: [{ id: 4 }] } } as never;
    });
    expect(await loader.load()).toBe(false);
    expect(ApiService.addChart).not.toHaveBeenCalled();
  },
);
