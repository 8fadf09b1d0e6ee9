import type { DonutSlice } from '#/charts/render/data/donut';
import type { MetricSeries } from '#/charts/render/data/metrics';
import type { PowerProfileGroup } from '#/charts/render/data/powerProfile';
import { normPowerProfile } from '#/charts/render/data/powerProfile';
import { calendarDayTimestamp, chartDay, chartPeriod, DAY_MS } from '#/charts/render/kit/days';
import type { PeriodicPoint, PeriodicSeries } from '#/charts/render/load/points';
import type { RunningProfile } from '#/charts/render/running/profile';

const today = calendarDayTimestamp();

/** Between 0 and 1, always the same for the same place. */
const noise = (at: number): number => Math.abs(Math.sin(at * 12.9898) * 43758.5453) % 1;

/** Weeks of distance as done and as planned, with a rest week now and then. */
export function weeklySeries(count: number): PeriodicSeries[] {
  const points = (scale: (at: number) => number): PeriodicPoint[] =>
    Array.from({ length: count }, (_, at) => {
      const [first, last] = chartPeriod(today - (count - 1 - at) * 7 * DAY_MS, 'week');
      const rest = at % 4 === 3 ? 0.55 : 1;
      return { x: first, y: rest * scale(at), startDate: chartDay(first), endDate: chartDay(last) };
    });
  const planned = (at: number) => 120 + 40 * Math.sin(at / 9);
  return [
    {
      key: 'distance',
      label: 'Distance (km)',
      color: '#4A7BE5',
      kind: 'bar',
      axis: 'right',
      points: points((at) => planned(at) * (0.75 + noise(at) * 0.4)),
    },
    {
      key: 'planned',
      label: 'Planned',
      color: '#F5B740',
      kind: 'dotline',
      axis: 'right',
      points: points(planned),
    },
  ];
}

/** Fitness, fatigue and form of each day, and the load behind them. */
export function dailyLoad(count: number) {
  let [ctl, atl] = [48, 52];
  return {
    pmc: Array.from({ length: count }, (_, at) => {
      const tss_actual =
        at % 7 === 2 ? 0 : Math.round(40 + 70 * noise(at) + 25 * Math.sin(at / 30));
      ctl += (tss_actual - ctl) / 42;
      atl += (tss_actual - atl) / 7;
      const calculation_date = chartDay(today - (count - 1 - at) * DAY_MS);
      return { calculation_date, ctl, atl, tsb: ctl - atl, tss_actual };
    }),
  };
}

const metric = (
  metric_type_id: number,
  name: string,
  count: number,
  value: (at: number) => number,
  every = 1,
): MetricSeries => ({
  metric_type_id,
  name,
  points: Array.from({ length: count }, (_, at) => ({
    date: chartDay(today - (count - 1 - at) * every * DAY_MS),
    value: Math.round(value(at) * 10) / 10,
  })),
});

export const bodyMetrics = [
  metric(1, 'Weight', 12, (at) => 74.2 - at * 0.15 + noise(at) * 0.8, 5),
  metric(2, 'Resting Heart Rate', 30, (at) => Math.round(49 + noise(at) * 6)),
  metric(3, 'SpO2', 7, () => 97),
  metric(4, 'Body Fat', 1, () => 14.5),
  metric(5, 'Steps', 20, (at) => Math.round(9000 + noise(at) * 7000)),
];

export const dailyMetric = (days: number) =>
  metric(1, 'Weight', days, (at) => 73 + 2.5 * Math.sin(at / 90) + noise(at) * 0.9);

export const dailyWeights = [dailyMetric(730)];

/** The minutes in each zone, a row for each of the last weeks. */
export const zoneWeeks = (count: number) =>
  Array.from({ length: count }, (_, at) => {
    const [first, last] = chartPeriod(today - (count - 1 - at) * 7 * DAY_MS, 'week');
    const minutes = 420 * ([0.9, 1.05, 1.2, 0.6][at % 4] ?? 1) * (1 + 0.25 * Math.sin(at / 6));
    return {
      startDate: chartDay(first),
      endDate: chartDay(last),
      zones: {
        Z1: at % 5 === 2 ? 0 : minutes * 0.35,
        Z2: minutes * 0.4,
        Z3: minutes * 0.12,
        Z4: at % 4 === 3 ? 0 : minutes * 0.08,
        Z5: minutes * 0.03,
      },
    };
  });

const EFFORTS = [
  { interval: 'power5sec', wkg: 15.6, score: 37, category: 'Moderate', range: [14.1, 15.85] },
  { interval: 'power1min', wkg: 8.2, score: 44, category: 'Good', range: [7.88, 8.57] },
  { interval: 'power5min', wkg: 5.3, score: 57, category: 'Very Good', range: [4.96, 5.69] },
  { interval: 'power20min', wkg: 4.5, score: 59, category: 'Very Good', range: [4.14, 4.76] },
];

export const powerProfile = (periods: number): PowerProfileGroup[] =>
  normPowerProfile(
    Object.fromEntries(
      EFFORTS.map(({ interval, wkg, score, category, range }, index) => [
        interval,
        Array.from({ length: periods }, (_, at) => {
          const share = 0.82 + 0.18 * noise(at * 3 + index);
          return {
            watts_per_kg: Math.round(wkg * share * 100) / 100,
            normalized_value: score * share,
            category,
            min_range: range[0],
            max_range: range[1],
            power: wkg * share * 70,
            weight: 70.4,
            workout_id: 100 + at,
            start_date: chartDay(today - (periods - at) * 7 * DAY_MS),
            end_date: chartDay(today - ((periods - at) * 7 - 6) * DAY_MS),
          };
        }),
      ]),
    ),
  );

export const sportShares: DonutSlice[] = [
  { label: 'Bike', pct: 61, color: '#4A7BE5', hrs: '14:35', rawVal: 52500 },
  { label: 'Run', pct: 30, color: '#1FAE63', hrs: '7:10', rawVal: 25800 },
  { label: 'Swim', pct: 8, color: '#29D4C6', hrs: '1:55', rawVal: 6900 },
  { label: 'Strength', pct: 1, color: '#DF2063', hrs: '0:15', rawVal: 900 },
];

export const sportTimes = sportShares.map(({ label, rawVal }) => ({ label, value: rawVal }));

const SPEEDS = [
  { duration_sec: 30, speed: 27.4, score: 80.6 },
  { duration_sec: 60, speed: 23.1, score: 80.2 },
  { duration_sec: 300, speed: 18.4, score: 74.8 },
  { duration_sec: 1200, speed: 16.2, score: 72.3 },
  { duration_sec: 3600, speed: undefined, score: undefined },
];

export const runningProfile: RunningProfile = {
  athlete_id: 1,
  start_date: chartDay(today - 90 * DAY_MS),
  end_date: chartDay(today),
  status: 'pending',
  profile: SPEEDS.map(({ duration_sec, speed, score }) => {
    const effortOf = (better: number) => ({
      activity_id: 7,
      activity_date: chartDay(today - 12 * DAY_MS),
      speed_kmh: (speed ?? 14.6) * better,
      confidence: 0.9,
      start_offset_sec: 1210,
      end_offset_sec: 1210 + duration_sec,
    });
    const competition = {
      key: 'olympic_entry',
      edition: 'Paris 2024',
      basis: '5000 m',
      status: 'available',
      reference_score: 94.1,
      reference_pace_sec_per_km: 157,
      gap_percentage_points: 94.1 - (score ?? 70),
      source_url: 'https://example.org/entry',
    };
    return {
      duration_sec,
      observed: speed ? effortOf(1) : null,
      all_time: effortOf(1.04),
      benchmark: score ? { percentile: score - 10, effort: effortOf(1) } : null,
      all_time_benchmark: { percentile: (score ?? 70) - 6, effort: effortOf(1.04) },
      world_benchmark: score
        ? { score, effort: effortOf(1), competition_references: [competition] }
        : null,
      all_time_world_benchmark: { score: (score ?? 70) * 1.04, effort: effortOf(1.04) },
      change_percent: 1.8,
    };
  }),
  processing: { pending: 3 },
  benchmark: { status: 'collecting', minimum_population: 50 },
  domain_scores: { sprint: 70.4, aerobic_power: 64.8, threshold: 62.3 },
  domain_coverage: { sprint: 1, aerobic_power: 0.5, threshold: 1 },
  strength: 'sprint',
  opportunity: 'threshold',
  world_benchmark: {
    status: 'available',
    domain_scores: { sprint: 80.4, aerobic_power: 74.8, threshold: 72.3 },
    domain_coverage: { sprint: 1, aerobic_power: 0.5, threshold: 1 },
    strength: 'sprint',
    opportunity: 'threshold',
    phenotype: 'SPEED',
    source_url: 'https://example.org/records',
  },
};
