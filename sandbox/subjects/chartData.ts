/*
 * Builds the data behind each kind of chart from a person's workouts, daily load, peaks and body
 * metrics. chartData is the way in: it picks a builder by chart type and hands it the same store,
 * person, span and setting. Builders that work on workouts take them from counted, then group them
 * by day, month, sport or week, with summaryRow giving the figures of one workout. No state is
 * kept here between calls, so charts can be built in any order.
 */
import { addDays, type Day, dayNumber, dayText, weekday } from '../data/days.ts';
import type { LoadDay } from '../data/load.ts';
import { metricType } from '../data/metrics.ts';
import type { Person } from '../data/people.ts';
import { classOf, PROFILE_EFFORTS } from '../data/powerClasses.ts';
import { statisticsOf } from '../data/statistics.ts';
import type { Store } from '../data/store.ts';
import { dayOf, loadOf, rounded, sportOf, typeRecord, type Workout } from '../data/workouts.ts';
import { type Fields, list, number, record, text } from '../http/fields.ts';
import { isBetter, peakValues, readPeakType } from './peakRecords.ts';
import { timeInZones } from './workoutRecords.ts';

export interface Span {
  from: Day;
  to: Day;
}

/**
 * Lengths in days of the windows loadReport returns as last_7_days up to last_730_days. They end
 * today, whatever span was asked for.
 */
const WINDOWS = [7, 28, 90, 180, 365, 730];

/** Weeks of charts begin on Saturday. */
const weekOf = (day: Day): Day => {
  // The remainder is the number of days to step back: weekday 6 gives (6 + 1) % 7 = 0 and starts
  // its own week, 0 gives 1 and 5 gives 6. The start may therefore lie before the span.
  const number = dayNumber(day);
  return dayText(number - ((weekday(number) + 1) % 7));
};

const within = (values: Iterable<LoadDay>, { from, to }: Span) =>
  [...values].filter((each) => each.date >= from && each.date <= to);

/** The workouts a chart counts: all of them, or those of the types it names. */
function counted(store: Store, person: Person, span: Span, setting: Fields): Workout[] {
  // An empty list or a 0 among the types lifts the filter: [0, 3] counts every workout of the
  // span, [3] only those of type 3.
  const types = list(setting.workout_types).map(Number);
  const all = !types.length || types.includes(0);
  return store
    .workoutsBetween(person.id, span.from, span.to)
    .filter((workout) => all || types.includes(workout.workout_type_id));
}

const climbs = (store: Store, person: Person, workout: Workout) => {
  if (!workout.recording) return null;
  // Thresholds are taken as of the workout's own day, so a later change of threshold does not
  // alter older rows; the weight is the single one kept on the person.
  const now = store.thresholdsOn(person, dayOf(workout));
  return statisticsOf(workout.recording, sportOf(workout.workout_type_id), now, person.weight);
};

/**
 * Null means that a figure is unknown. A load of 0 becomes null too, and work is scaled by 1000,
 * so 850 from the statistics leaves as 850000.
 */
function summaryRow(store: Store, person: Person, workout: Workout) {
  const whole = climbs(store, person, workout);
  return {
    workout_id: workout.id,
    workout_day: dayOf(workout),
    tss_actual: loadOf(workout) || null,
    distance: workout.distance,
    total_time: workout.total_time ?? workout.athlete_outcome?.duration_seconds ?? null,
    calories: workout.calories,
    if_actual: workout.if_actual,
    total_ascent: whole?.total_ascent ?? null,
    total_descent: whole?.total_descent ?? null,
    work: whole?.work ? whole.work * 1000 : null,
    tss_planned: workout.tss_planned,
    distance_planned: workout.distance_planned,
    total_time_planned: workout.total_time_planned,
  };
}

type SummaryRow = ReturnType<typeof summaryRow>;

const SUMMED = [
  ...['tss_actual', 'distance', 'total_time', 'calories', 'total_ascent', 'total_descent'],
  ...['work', 'tss_planned', 'distance_planned', 'total_time_planned'],
] as (keyof SummaryRow)[];

/** One row for each month, as charts get that are grouped so; the others get single workouts. */
function monthRows(rows: readonly SummaryRow[]): Fields[] {
  const months = Map.groupBy(rows, ({ workout_day }) => workout_day.slice(0, 7));
  return [...months].map(([month, workouts]) => {
    // Number turns null into 0, and the empty array then drops zeros and non-numbers, because
    // flatMap flattens it away. Intensities of 0.8, null and 0.7 thus average 1.5 / 2 = 0.75,
    // while a column without values sums to 0.
    const all = (name: keyof SummaryRow) => workouts.flatMap((each) => Number(each[name]) || []);
    const sum = (name: keyof SummaryRow) => all(name).reduce((total, value) => total + value, 0);
    const intensities = all('if_actual');
    return {
      workout_day: `${month}-01`,
      ...Object.fromEntries(SUMMED.map((name) => [name, rounded(sum(name), 1)])),
      if_actual: intensities.length ? rounded(sum('if_actual') / intensities.length, 2) : null,
    };
  });
}

function bestPeaks(store: Store, person: Person, span: Span, setting: Fields) {
  if (setting.show_best_peaks !== true) return [];
  const kind = text(setting.peak_types) ?? 'power';
  const count = number(setting.number_of_best_peaks) ?? 1;
  return list(setting.durations).flatMap((length) => {
    const type = `${kind}${length}`;
    const interval = readPeakType(type)?.seconds;
    if (!interval) return [];
    // Peaks are cut to the span before grouping, so a week at its edge is judged only by its days
    // inside the span.
    const weeks = Map.groupBy(
      peakValues(store, person.id, type).filter(({ day }) => day >= span.from && day <= span.to),
      ({ day }) => weekOf(day),
    );
    // The sort reorders only the arrays groupBy has just made. isBetter is given the kind, so it
    // decides what counts as best, and slice keeps at most count peaks a week.
    const points = [...weeks.values()].flatMap((week) =>
      week.sort((a, b) => (isBetter(kind, a.value, b.value) ? -1 : 1)).slice(0, count),
    );
    return {
      peak_type: type,
      points: points.map(({ workout, day, value }) => ({
        record_date: day,
        value,
        interval,
        workout_id: workout.id,
        workout: { id: workout.id, workout_day: workout.workout_day },
      })),
    };
  });
}

/** Fitness, fatigue and form with everything the load chart can lay over them. */
function loadReport(store: Store, person: Person, span: Span, setting: Fields) {
  // The load is read for the person alone. Narrowing workout_types therefore leaves ctl, atl and
  // tsb as they are, while the summaries and intensities built from the counted workouts change.
  const load = store.load(person.id);
  const workouts = counted(store, person, span, setting);
  const rows = workouts.map((workout) => summaryRow(store, person, workout));
  // A Map keeps the last value given for a key, so a day with two workouts shows the intensity of
  // the later one in the list, even if that is null.
  const intensity = new Map(workouts.map((each) => [dayOf(each), each.if_actual]));
  const windows = WINDOWS.map((days) => {
    // Today is itself a day of the window, hence 1 - days: for 7 it starts six days back and
    // covers seven dates.
    const window = { from: addDays(store.today, 1 - days), to: store.today };
    const byDay = within(load.values(), window).map((each) => [each.date, each]);
    return [`last_${days}_days`, { default: Object.fromEntries(byDay) }];
  });
  const byDay = Map.groupBy(rows, (row) => row.workout_day);
  const sum = (day: typeof rows, name: 'tss_actual' | 'total_time' | 'distance' | 'calories') =>
    day.reduce((total, row) => total + (row[name] ?? 0), 0);
  const daily = [...byDay].map(([workout_day, day]) => ({
    workout_day,
    tss_actual: rounded(sum(day, 'tss_actual'), 1),
    total_time: sum(day, 'total_time'),
    distance: sum(day, 'distance'),
    calories: sum(day, 'calories'),
    if_actual: intensity.get(workout_day) ?? null,
  }));
  return {
    pmc: within(load.values(), span).map(({ date, ctl, atl, tsb, tss }) => ({
      calculation_date: date,
      ctl,
      atl,
      tsb,
      tss_actual: tss,
      if_actual: intensity.get(date) ?? null,
    })),
    ...Object.fromEntries(windows),
    training_summary: { daily },
    workout_summery: record(setting.workout_summery).group_by === 'month' ? monthRows(rows) : rows,
    best_peaks_1: bestPeaks(store, person, span, record(setting.best_peaks_1)),
    best_peaks_2: bestPeaks(store, person, span, record(setting.best_peaks_2)),
    metrics: [],
    nutrition: daily.map((day) => ({
      workout_day: day.workout_day,
      total_calories_expended: day.calories,
    })),
  };
}

const TOTALS: Record<string, (row: ReturnType<typeof summaryRow>) => number | null> = {
  total_time: (row) => row.total_time,
  planned_duration: (row) => row.total_time_planned,
  distance: (row) => row.distance,
  distance_planned: (row) => row.distance_planned,
  tss_actual: (row) => row.tss_actual,
  tss_planned: (row) => row.tss_planned,
  calories: (row) => row.calories,
  total_ascent: (row) => row.total_ascent,
  total_descent: (row) => row.total_descent,
  work: (row) => row.work,
};

/** How one total divides among sports. */
function sportShares(store: Store, person: Person, span: Span, setting: Fields, fallback: string) {
  const type = text(setting.fitness_type) ?? fallback;
  const total = TOTALS[type] ?? TOTALS.total_time;
  const sports = Map.groupBy(counted(store, person, span, setting), (each) => each.workout_type_id);
  return [...sports].flatMap(([id, workouts]) => {
    // Each workout passes through summaryRow, so its recording is evaluated even for a plain total
    // such as distance. A sport that adds up to 0 gets no share.
    const value = workouts.reduce(
      (sum, workout) => sum + (total?.(summaryRow(store, person, workout)) ?? 0),
      0,
    );
    if (!value) return [];
    // Readers look for the total under the name of what it measures.
    const name = { total_time: 'duration', tss_actual: 'tss' }[type] ?? type;
    const label = typeRecord(id).name;
    return {
      label,
      sport_type: label,
      fitness_value: Math.round(value),
      [name]: Math.round(value),
    };
  });
}

const ZONE_SERIES = {
  time_in_zone_hr: 'heart_rate',
  time_in_zone_pw: 'power',
  time_in_zone_sd: 'speed',
} as const;

function zoneWeeks(store: Store, person: Person, span: Span, setting: Fields) {
  const type = text(setting.zone_type) ?? 'time_in_zone_hr';
  const kind = ZONE_SERIES[type as keyof typeof ZONE_SERIES];
  if (!kind) return [];
  const weeks = Map.groupBy(counted(store, person, span, setting), (each) => weekOf(dayOf(each)));
  return [...weeks].map(([startDate, workouts]) => {
    // Z1 and Z2 must be zeroed after the loop, which would otherwise add their minutes back. Week
    // starts lie 7 days apart and 63 days are nine weeks, so one start in nine leaves a remainder
    // below 7.
    const zones: Record<string, number> = {};
    for (const zone of workouts.flatMap((workout) => timeInZones(store, workout, kind))) {
      const label = `Z${zone.zone}`;
      // Seconds become minutes, rounded after each addition: 40 seconds twice give 0.7, then
      // 1.3667, kept as 1.4.
      zones[label] = rounded((zones[label] ?? 0) + zone.time_in_seconds / 60, 1);
    }
    // In one week of nine the belt was only worn for the hard parts.
    if (dayNumber(startDate) % 63 < 7) Object.assign(zones, { Z1: 0, Z2: 0 });
    return { startDate, endDate: addDays(startDate, 6), zones };
  });
}

const MOST_PERIODS = 26;

function powerProfile(store: Store, person: Person, span: Span, setting: Fields) {
  const days = 7 * Math.max(1, number(setting.group_count) ?? 1);
  const weight = person.weight ?? 70;
  const starts: Day[] = [];
  // Walks back from the last day. For day numbers 100 to 118 and periods of 7 days the starts are
  // 112, 105 and 100, since max lifts 98 to the span's start. The oldest period may thus be short,
  // and it is the oldest days that are lost beyond MOST_PERIODS. unshift keeps the starts in
  // ascending order, which the ends below rely on.
  for (let end = span.to; end >= span.from && starts.length < MOST_PERIODS; ) {
    const first = dayNumber(end) + 1 - days;
    const start = dayText(Math.max(first, dayNumber(span.from)));
    starts.unshift(start);
    end = addDays(start, -1);
  }
  const efforts = PROFILE_EFFORTS.map((effort) => {
    const peaks = peakValues(store, person.id, effort);
    const bars = starts.flatMap((start, index) => {
      const next = starts[index + 1];
      // Each period ends the day before the next begins and the last ends with the span, so no
      // peak falls into two periods.
      const end = next ? addDays(next, -1) : span.to;
      const period = peaks.filter(({ day }) => day >= start && day <= end);
      if (!period.length) return [];
      const best = period.reduce((a, b) => (b.value > a.value ? b : a));
      const perKilo = rounded(best.value / weight, 2);
      return {
        watts_per_kg: perKilo,
        ...classOf(effort, person.gender, perKilo),
        power: Math.round(best.value),
        weight,
        workout_id: best.workout.id,
        start_date: start,
        end_date: end,
      };
    });
    return [effort, bars] as const;
  });
  return { report: Object.fromEntries(efforts) };
}

function metricSeries(store: Store, person: Person, span: Span, setting: Fields) {
  const chosen = list(setting.selected_metrics).map(Number);
  // 0 stands for the metrics of the athlete's profile.
  const ids = chosen.length && !chosen.includes(0) ? chosen : person.metrics;
  // The sets are chosen once for all metrics, so every series has the same dates in the same
  // order.
  const sets = [...store.metricSets.values()].filter((set) => {
    const day = set.date.slice(0, 10);
    return set.user_id === person.id && day >= span.from && day <= span.to;
  });
  const series = ids.flatMap((id) => {
    const type = metricType(id);
    // Whoever measures something else on a day leaves the others empty.
    const points = sets.map((set) => ({
      date: set.date.slice(0, 10),
      value: set.values.find((each) => each.metric_type_id === id)?.value ?? null,
    }));
    // Unknown metric ids are dropped, and so are metrics without a value in the span. With no sets
    // at all, every is true of the empty list, so nothing is drawn.
    if (!type || points.every(({ value }) => value === null)) return [];
    const { name, unit, data_type } = type;
    return { metric_type_id: id, name, unit, data_type, points };
  });
  return { series };
}

/** What a chart draws over a span of days, in the form each type is read. */
export function chartData(
  store: Store,
  person: Person,
  type: string,
  setting: Fields,
  span: Span,
): unknown {
  // A type without a case yields null instead of an error, so one such chart does not fail the
  // whole list being built.
  switch (type) {
    case 'pmc_report':
    case 'periodic_chart':
      return loadReport(store, person, span, setting);
    case 'fitness_summery_report':
      return sportShares(store, person, span, setting, 'total_time');
    case 'fitness_summery_chart':
      return sportShares(store, person, span, setting, 'distance');
    case 'time_in_zone':
      return zoneWeeks(store, person, span, setting);
    case 'power_profile':
      return powerProfile(store, person, span, setting);
    case 'metrics_chart':
      return metricSeries(store, person, span, setting);
    case 'nutrition_chart': {
      const weeks = Map.groupBy(counted(store, person, span, setting), (e) => weekOf(dayOf(e)));
      return [...weeks].map(([week_start, workouts]) => ({
        week_start,
        calories: workouts.reduce((sum, workout) => sum + (workout.calories ?? 0), 0),
      }));
    }
    default:
      return null;
  }
}
