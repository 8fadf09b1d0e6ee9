/*
 * Feeds the peak trends chart with computed series in four situations: several athletes in watts,
 * the same athletes as pace, a single point, and no series. The points come from a formula with a
 * sine term instead of random numbers, so each load draws the same curves. The pace and
 * single-point series are derived from the power series and keep its athlete ids, which lets one
 * set of visible ids serve all four charts.
 */
import { DAY_MS } from '#/charts/render/kit/days';
import { recordValueText } from '#/records/query/values';
import { CoachPeakTrendsChart } from '#/records/trends/CoachPeakTrendsChart';
import type { PeakTrendSeries } from '#/records/trends/points';
import { Sample } from './Sample';

/**
 * Months count from 0 in Date.UTC, and using UTC keeps the x values independent of the local time
 * zone.
 */
const FIRST = Date.UTC(2026, 0, 4);

/** Ten efforts within half a year, each athlete a little better than the one before. */
const trend = (athleteId: number, athleteName: string, color: string, best: number) => ({
  athleteId,
  athleteName,
  color,
  points: Array.from({ length: 10 }, (_, at) => ({
    athleteId,
    athleteName,
    color,
    recordId: athleteId * 100 + at,
    workoutId: null,
    x: FIRST + (at * 17 + athleteId * 3) * DAY_MS,
    y: best * (0.9 + 0.01 * at + 0.02 * Math.sin(at + athleteId)),
    workoutTitle: null,
    workoutDay: '',
  })),
});

/**
 * The ids feed the formula: points lie 17 days apart, shifted by 3 days per id, so the first
 * rider's run from day 3 to day 156. Record ids become 100 to 109, 200 to 209 and 300 to 309.
 */
const riders: PeakTrendSeries[] = [
  trend(1, 'Sara', '#F45C97', 255),
  trend(2, 'Jonas', '#46CDE4', 318),
  trend(3, 'Kian', '#B795FA', 290),
];
/**
 * Dividing turns more power into a lower pace value: 250 becomes 320, and 320 becomes 250.
 */
const runners = riders.map((rider) => ({
  ...rider,
  points: rider.points.map((point) => ({ ...point, y: 80_000 / point.y })),
}));
/**
 * Both slices copy, so riders keeps all its points.
 */
const single = riders.slice(0, 1).map((rider) => ({ ...rider, points: rider.points.slice(0, 1) }));
/**
 * Must contain the athlete ids used above.
 */
const everybody = new Set([1, 2, 3]);

export function TrendsGallery() {
  return (
    <Sample title="CoachPeakTrendsChart: power, pace, one record, nothing">
      <CoachPeakTrendsChart
        series={riders}
        visibleIds={everybody}
        unit="W"
        onPointSelect={() => undefined}
      />
      <CoachPeakTrendsChart
        series={runners}
        visibleIds={everybody}
        unit="/km"
        formatY={(pace) => recordValueText(pace, 'pace')}
      />
      <CoachPeakTrendsChart series={single} visibleIds={everybody} unit="W" />
      <CoachPeakTrendsChart series={[]} visibleIds={everybody} />
    </Sample>
  );
}
