/*
 * Measures the chart dashboard in three ways: turning a stored answer into drawable data,
 * redrawing cards when an equal answer arrives, and sending requests while the screen is hidden. A
 * sample answer of two years feeds all three. The last two come from one mounted dashboard, whose
 * API call is replaced by a counter for as long as it lives. Cards report their renders through a
 * counter shared by the module, so the work of a step is the difference between two readings.
 */
import { NavigationContext } from '@react-navigation/native';
import { act, createElement, memo } from 'react';
import { createRoot } from 'react-dom/client';
import { ApiService } from '#/backend/api/apiService';
import { answerList } from '#/backend/api/readers';
import { noteSaved } from '#/backend/store/saved';
import type { ChartEntry } from '#/backend/types';
import { extractUserCharts } from '#/charts/dashboard/data/chartLists';
import { useCharts } from '#/charts/dashboard/data/useCharts';
import { usualRange } from '#/charts/dashboard/range/ranges';
import { normBars } from '#/charts/render/data/bars';
import { normMetricsChart } from '#/charts/render/data/metrics';
import { normPowerProfile } from '#/charts/render/data/powerProfile';
import { normZonesByWeek } from '#/charts/render/data/zones';
import type { PmcReport } from '#/charts/render/load/report';
import { buildPmcSummary } from '#/charts/render/load/summary';
import { Store } from '../sandbox/data/store.ts';
import { chartData } from '../sandbox/subjects/chartData.ts';
import { type Figure, fastest } from './figure';

const USER = 101;
const TYPES = [
  ...['pmc_report', 'power_profile', 'time_in_zone', 'fitness_summery_report'],
  ...['periodic_chart', 'metrics_chart'],
];
const CALORIES = { workout_summery: { workout_summery_types: 'calories' } };

/** Two years of charts as the server sends them. */
function dashboardAnswer(): string {
  const store = new Store(1, '2026-06-30');
  const person = store.people.get(USER);
  if (!person) throw new Error('The sample athlete is gone');
  const span = { from: '2024-07-01', to: '2026-06-30' };
  // The index serves as chart_id, so the ids run from 0 to 5 and give each card its own key.
  const data = TYPES.map((chart_type, chart_id) => ({
    chart_id,
    chart_type,
    setting: CALORIES,
    data: chartData(store, person, chart_type, CALORIES, span),
  }));
  return JSON.stringify({ data });
}

/**
 * Turns the data of a chart type into what its chart draws. A type without an entry, such as
 * pmc_report, is skipped by the optional call and adds only its extraction to the time.
 */
const drawable: Record<string, (data: unknown) => unknown> = {
  power_profile: normPowerProfile,
  time_in_zone: normZonesByWeek,
  fitness_summery_report: (data) => normBars(data, 'duration'),
  periodic_chart: (data) => buildPmcSummary(data as PmcReport, 'calories'),
  metrics_chart: normMetricsChart,
};

/**
 * Waits inside act, so state changes that timers or promises cause meanwhile are applied before
 * the next count is read.
 */
const wait = (milliseconds: number) =>
  act(() => new Promise<void>((resolve) => void setTimeout(resolve, milliseconds)));

let drawn = 0;
/**
 * Because of memo, a card counts again only when its entry is another object or it is mounted
 * anew. An equal entry in a new object would therefore show up in the figure.
 */
const Card = memo((_: { entry: ChartEntry }) => {
  drawn += 1;
  return null;
});

const chosen = usualRange();

/** The dashboard without its looks. */
function Dashboard({ onLoader }: { onLoader: (load: () => Promise<boolean>) => void }) {
  const { charts, loader } = useCharts({ userId: USER }, chosen);
  // Handed out at every render, so the caller holds a function bound to the latest loader.
  onLoader(() => loader.load(chosen, true));
  return charts.map((entry) => createElement(Card, { key: entry.chart_id, entry }));
}

/** How many cards the same answer draws anew, and how many requests a hidden dashboard sends. */
async function countWork(answer: string) {
  let requests = 0;
  const original = ApiService.getCharts;
  ApiService.getCharts = async () => {
    requests += 1;
    // Parsed anew for each request: the content is equal but no object is shared, as with a real
    // second answer. Returning one parsed object would hide needless redraws.
    return JSON.parse(answer);
  };
  let load = async () => false;
  let focused = true;
  // Focus can be learned only by asking isFocused; the listeners are never called.
  const navigation = { isFocused: () => focused, addListener: () => () => {} };
  const dashboard = createElement(Dashboard, {
    onLoader: (next) => {
      load = next;
    },
  });
  const root = createRoot(document.createElement('div'));
  const value = navigation as never;
  await act(async () => root.render(createElement(NavigationContext, { value }, dashboard)));
  await wait(20);
  const first = drawn;
  await act(async () => void (await load()));
  const anew = drawn - first;

  // The focus must be gone before the save is announced, and the requests so far are noted first,
  // so the difference holds only what the hidden dashboard sends. The 400 ms leave time for a
  // delayed request.
  focused = false;
  const asked = requests;
  noteSaved(USER);
  await wait(400);
  act(() => root.unmount());
  ApiService.getCharts = original;
  return { anew, hidden: requests - asked, first };
}

export async function bench(): Promise<Figure[]> {
  const answer = dashboardAnswer();
  // Reads `parsed`, which is assigned below but before the first call. Parsing thus stays out of
  // this time and serves only as the reference.
  const read = () =>
    extractUserCharts(answerList<ChartEntry>(parsed)).map(({ chart_type, data }) =>
      drawable[String(chart_type)]?.(data),
    );
  const parsed = JSON.parse(answer);
  const { anew, hidden, first } = await countWork(answer);
  // Without a single card the two counts could be 0 for the wrong reason and would look like a
  // success.
  if (first === 0) throw new Error('No card was drawn');
  return [
    {
      name: `two years of charts from the answer to drawable data / JSON.parse of its ${Math.round(answer.length / 1000)} kB`,
      ratio: fastest(read) / fastest(() => JSON.parse(answer)),
      aim: 'at most 1',
    },
    { name: 'cards drawn anew when the same answer comes again', ratio: anew, aim: '0' },
    { name: 'requests after a save while the dashboard is hidden', ratio: hidden, aim: '0' },
  ];
}
