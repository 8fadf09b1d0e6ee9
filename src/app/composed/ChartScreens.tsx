/*
 * Hands the plan's chart and the workout's preview to both chart screens as props. They share one
 * object made outside the components, so it stays the same from draw to draw.
 */
import { AthleteTrendScreen } from '#/charts/dashboard/screen/AthleteTrendScreen';
import { Chart } from '#/charts/dashboard/screen/Chart';
import type { ChartInserts } from '#/charts/dashboard/screen/ChartsScreen';
import { AnnualMonitoringChart } from '#/plan/monitor/AnnualMonitoringChart';
import { WorkoutStreamPreview } from '#/workout/analysis/preview/WorkoutStreamPreview';

const inserts: ChartInserts = {
  AnnualPlan: AnnualMonitoringChart,
  PowerPreview: WorkoutStreamPreview,
};

export const ChartTab = () => <Chart inserts={inserts} />;

export const AthleteTrend = () => <AthleteTrendScreen inserts={inserts} />;
