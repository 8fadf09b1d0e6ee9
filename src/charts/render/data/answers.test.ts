// @vitest-environment node
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type Sandbox, startSandbox } from '../../../../sandbox/server';
import { type Send, signedInAs } from '../../../../sandbox/testClient';
import { buildPmcSummary } from '../load/summary';
import { normBars } from './bars';
import { normDonut } from './donut';
import { normMetricsChart } from './metrics';
import { normPmcBundled } from './pmc';
import { normPowerProfile } from './powerProfile';
import { normZonesByWeek } from './zones';

/**
 * Filled once before the tests and shared by them. The charts are read before the second test
 * changes a setting on the server.
 */
let sandbox: Sandbox;
let send: Send;
let charts: Map<string, unknown>;

beforeAll(async () => {
  // Port 0 lets the system choose a free one, and the fixed day keeps the expected counts from
  // shifting with the calendar.
  sandbox = await startSandbox({ port: 0, today: '2025-03-20' });
  send = await signedInAs(sandbox, 'admin');
  const path = '/mobile/chart/all-charts/user/103?range=90';
  const { body } = await send('GET', path);
  // Keyed by type, so of several charts with one type the last would remain.
  charts = new Map(
    body.data.map(({ chart_type, data }: { chart_type: string; data: unknown }) => [
      chart_type,
      data,
    ]),
  );
});
afterAll(() => sandbox.close());

it('finds something to draw in every chart of the server', () => {
  const data = (type: string) => charts.get(type);
  expect(normPmcBundled(data('pmc_report'), 28)).toHaveLength(28);
  const periodic = data('periodic_chart') as Parameters<typeof buildPmcSummary>[0];
  expect(buildPmcSummary(periodic, 'tss_actual').actual.length).toBeGreaterThan(12);
  expect(normBars(data('fitness_summery_report'), 'duration').length).toBeGreaterThan(1);
  expect(normDonut(data('fitness_summery_report'), 'total_time').length).toBeGreaterThan(1);
  expect(
    normPowerProfile(data('power_profile')).every(({ referenceSex }) => referenceSex === 'female'),
  ).toBe(true);
  // The first week is left out of the check.
  const [, ...weeks] = normZonesByWeek(data('time_in_zone'));
  expect(weeks.some(({ z1, z3 }) => z1 === 0 && z3 > 0)).toBe(true);
  const metrics = normMetricsChart(data('metrics_chart'));
  // Compares the number of points of each series, and with it the order in which the series come.
  expect(metrics.map(({ points }) => points.length)).toEqual([91, 13, 13, 91]);
});

it('sums up single workouts and months alike', async () => {
  const { body } = await send('GET', '/mobile/chart/all-charts/user/103?range=365');
  const chart = body.data.find(
    (each: { chart_type: string }) => each.chart_type === 'periodic_chart',
  );
  // Empties the training summary and the PMC rows, so that the distances can't be drawn from
  // either of them.
  const distances = (data: Parameters<typeof buildPmcSummary>[0]) =>
    buildPmcSummary({ ...data, training_summary: null, pmc: [] }, 'distance', 'month').actual;
  // Has to be worked out before the setting changes, as it is the measure for the grouped answer.
  const single = distances(chart.data);
  const setting = { workout_summery: { workout_summery_types: 'distance', group_by: 'month' } };
  // Makes the server group by month, which the client did by itself for the first answer.
  await send('PATCH', `/mobile/chart/chart-setting/${chart.chart_id}`, { setting });
  const grouped = await send('GET', '/mobile/chart/all-charts/user/103?range=365');
  // Found by its id this time, to be sure that it is the chart whose setting was changed.
  const again = grouped.body.data.find(
    (each: { chart_id: number }) => each.chart_id === chart.chart_id,
  );
  // A range of 365 days touches at most 13 calendar months, so more rows would mean that the
  // grouping had no effect.
  expect(again.data.workout_summery.length).toBeLessThanOrEqual(13);
  // Rounded on both sides, so that small fractions from summing in different places don't count as
  // a difference.
  expect(distances(again.data).map(({ y }) => Math.round(y))).toEqual(
    single.map(({ y }) => Math.round(y)),
  );
});
