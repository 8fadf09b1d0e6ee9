/*
 * Computes best-effort curves and power-based performance figures from recorded workouts. For a
 * curve, peakCurve chooses the steps and the way to measure them, and bestCurve keeps the best
 * workout per step. The advanced figures start from the power curve: powerModel fits a line to it,
 * and the fitted power and reserve then drive the balance through the hardest ride. Everything is
 * worked out anew for each request and nothing is written back to the store.
 */
import { addDays, type Day } from '../data/days.ts';
import { fastestOver, INTERVALS, PEAK_TABLES, peakOf } from '../data/peaks.ts';
import type { Person } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import { type Recording, rounded, type Workout } from '../data/workouts.ts';
import { number } from '../http/fields.ts';
import { demand } from '../http/problem.ts';
import { type App, type Call, ok, subject } from '../http/session.ts';
import { type Said, say } from '../http/texts.ts';
import { rangeOf } from './calendar.ts';

type Recorded = Workout & { recording: Recording };

const DISTANCES = [400, 800, 1000, 1609, 3000, 5000, 10_000, 15_000, 21_097];

export const recorded = (store: Store, athleteId: number, from: Day, to: Day): Recorded[] =>
  store
    .workoutsBetween(athleteId, from, to)
    .filter((workout): workout is Recorded => workout.recording !== null);

/**
 * The interval is in metres for the distance table and in seconds for the others, where 0 stands
 * for the "max" step.
 */
interface Point {
  key: string;
  interval: number;
  label: string;
  value: number;
  workout_id: number | null;
}

/** Keeps the best workout for each step of a curve. */
function bestCurve(
  workouts: Recorded[],
  steps: { key: string; interval: number; label: string }[],
  measure: (workout: Recorded, index: number) => number | null,
): Point[] {
  return steps.flatMap((step, index) => {
    let best: Point | null = null;
    for (const workout of workouts) {
      // Of equal figures the first stands, as among the records.
      const value = rounded(measure(workout, index) ?? 0, 1);
      // Starting from 0 with a strict comparison means that null and zero measurements never make
      // a point.
      if (value > (best?.value ?? 0)) best = { ...step, value, workout_id: workout.id };
    }
    // A step without a result disappears, so a curve can be shorter than its steps. Look points up
    // by interval, not by position.
    return best ?? [];
  });
}

function peakCurve(workouts: Recorded[], table: string): Point[] {
  if (table === 'pace_by_distance_peak') {
    const steps = DISTANCES.map((metres) => ({
      key: String(metres),
      interval: metres,
      label: metres < 1000 ? `${metres}m` : `${metres / 1000}km`,
    }));
    const runs = workouts.filter((workout) => workout.workout_type_id === 1);
    return bestCurve(runs, steps, ({ recording }, index) => {
      const metres = DISTANCES[index] ?? 0;
      const seconds = fastestOver(recording, metres);
      // Metres per second times 3.6 gives km/h: 1000 m in 240 s is 15. An empty time passes
      // through and counts as no result.
      return seconds && (metres / seconds) * 3.6;
    });
  }
  const channel = PEAK_TABLES[table] ?? 'power';
  // The order must stay that of INTERVALS, because the measure below finds its seconds by the same
  // index. Interval 0 keeps "max" out of the later filters on duration, though it is still
  // measured over the seconds in the table.
  const steps = INTERVALS.map(([suffix, seconds]) => ({
    key: suffix,
    interval: suffix === 'max' ? 0 : seconds,
    label: suffix === 'max' ? 'Max' : suffix,
  }));
  return bestCurve(workouts, steps, ({ recording }, index) => {
    const seconds = INTERVALS[index]?.[1] ?? 1;
    return peakOf(recording, channel, seconds)?.value ?? null;
  });
}

/** Critical power and the work above it, from a line through work over time. */
function powerModel(curve: Point[]) {
  // Uses efforts of 2 to 30 minutes. At least three are required, since a line through two points
  // fits perfectly and its fit would say nothing.
  const points = curve.filter(({ interval }) => interval >= 120 && interval <= 1800);
  if (points.length < 3) return null;
  const mean = (read: (point: Point) => number) =>
    points.reduce((sum, point) => sum + read(point), 0) / points.length;
  // Watts times seconds, so joules: 300 W held for 120 s is 36,000 J.
  const work = (point: Point) => point.value * point.interval;
  const time = mean((point) => point.interval);
  const done = mean(work);
  const spread = mean((point) => (point.interval - time) ** 2);
  // Least squares: the slope of work over time is the power, and the intercept is the reserve.
  // Efforts of 300 W for 120 s, 240 W for 300 s and 220 W for 600 s have a mean time of 340 s and
  // a mean work of 80,000 J; the slope is 200 W and the reserve 80,000 - 200 * 340 = 12,000 J.
  const power = mean((point) => (point.interval - time) * (work(point) - done)) / spread;
  const reserve = done - power * time;
  const missed = mean((point) => (work(point) - reserve - power * point.interval) ** 2);
  const total = mean((point) => (work(point) - done) ** 2);
  // The fit is judged with the reserve as fitted; the floor of 5000 J applies only to the result
  // and keeps reserveBalance from dividing by zero or a negative number.
  return { power, reserve: Math.max(5000, reserve), fit: 1 - missed / total };
}

/** How much of the work above critical power is left, every half minute of a ride. */
function reserveBalance({ recording }: Recorded, power: number, reserve: number) {
  const watts = recording.track.series('power') ?? new Float32Array();
  const points: { second: number; balance_percent: number }[] = [];
  let left = reserve;
  for (let second = 0; second < watts.length; second++) {
    const now = (watts[second] ?? 0) * recording.scale.power;
    // Above the power the excess is spent in full; below it, recovery slows as the reserve fills
    // up. With a power of 200 W and a reserve of 10,000 J, a second at 300 W costs 100 J, while a
    // second at 100 W with 5000 J left gives back 100 * 5000 / 10,000 = 50 J.
    left += now > power ? power - now : ((power - now) * (reserve - left)) / reserve;
    if (second % 30 === 0) {
      // Only the reported share is cut off at 0; the running balance may go below and has to be
      // earned back first.
      const balance_percent = rounded(Math.max(0, (left / reserve) * 100), 1);
      points.push({ second, balance_percent });
    }
  }
  return points;
}

const WORK_BUCKETS = [0, 500, 1000, 1500, 2000];
const DURABILITY_SECONDS = 300;

/** The best five minutes after ever more work in one ride. */
function durability(rides: Recorded[]) {
  const best = WORK_BUCKETS.map(() => 0);
  // Only rides of at least 5400 s, an hour and a half, count.
  for (const { recording } of rides.filter((ride) => ride.recording.track.seconds >= 5400)) {
    const watts = recording.track.series('power') ?? new Float32Array();
    const by = recording.scale.power;
    let work = 0;
    let window = 0;
    for (let second = 0; second < watts.length; second++) {
      window += (watts[second] ?? 0) * by;
      // The window has to fill first. The first one measured covers seconds 1 to 300, once second
      // 0 has been taken out.
      if (second < DURABILITY_SECONDS) continue;
      const left = (watts[second - DURABILITY_SECONDS] ?? 0) * by;
      window -= left;
      // Work counts only once it has left the window, so it is what was done before the five
      // minutes began, in kJ. At a steady 250 W it reaches 500 kJ after 2000 such seconds.
      work += left / 1000;
      // Picks the highest bucket already reached: 1200 kJ belongs to the one of 1000, and
      // everything from 2000 up to the last.
      const bucket = WORK_BUCKETS.findLastIndex((least) => work >= least);
      best[bucket] = Math.max(best[bucket] ?? 0, window / DURABILITY_SECONDS);
    }
  }
  // A bucket that no window reached still holds 0 and is reported as null.
  return WORK_BUCKETS.map((work_kj, index) => ({
    work_kj,
    power_watts: best[index] ? Math.round(best[index]) : null,
  }));
}

const missing = (c: Call, reason: Said = 'دادهٔ توان کافی نیست.') => ({
  status: 'insufficient_data',
  reason: say(c, reason),
});

function advanced(c: Call, person: Person) {
  const { from, to } = rangeOf(c);
  const least = number(c.req.query('eftp_min_duration')) ?? 300;
  // Drops rides whose average power is null or zero.
  const rides = recorded(c.var.store, person.id, from, to).filter((ride) => ride.power_average);
  const curve = peakCurve(rides, 'pw_peak');
  const model = powerModel(curve);
  const long = curve.filter(({ interval }) => interval >= least && interval <= 3600);
  // All four parts are refused together, even if only the model or only the long efforts are
  // lacking. Past this point there is at least one ride, which the reduce without a start value
  // below relies on.
  if (!model || !long.length) {
    return {
      estimated_ftp: missing(c),
      durability: missing(c),
      power_model: missing(c),
      w_prime_balance: missing(c),
    };
  }
  // A shorter effort stands for less of what could be held for an hour.
  const hourly = ({ interval, value }: Point) =>
    value * Math.min(1, 0.95 + 0.05 * Math.log(interval / 1200));
  // The factor is 0.95 at 1200 s, about 0.88 at 300 s and capped at 1 near an hour, so 300 W over
  // 300 s counts as about 264 W.
  const evidence = long.map((point) => ({
    interval: point.interval,
    workout_id: point.workout_id,
    estimated_ftp_watts: Math.round(hourly(point)),
  }));
  const eftp = Math.max(...evidence.map((each) => each.estimated_ftp_watts));
  const configured = c.var.store.thresholdsOn(person, to).ftp;
  // Twenty rides give the full 100. Seven give 35, which is medium, and fourteen give 70, which is
  // high.
  const score = Math.round(Math.min(1, rides.length / 20) * 100);
  // A ride without an intensity figure counts as 0, and of equals the earlier in the list stays.
  const hardest = rides.reduce((a, b) => ((b.if_actual ?? 0) > (a.if_actual ?? 0) ? b : a));
  const buckets = durability(rides);
  // Ready only if some five minutes were ridden after at least 1000 kJ; the fresh buckets alone do
  // not show fatigue.
  const tired = buckets.some((bucket) => bucket.work_kj >= 1000 && bucket.power_watts);
  return {
    estimated_ftp: {
      status: 'ready',
      configured_ftp_watts: configured,
      eftp_watts: eftp,
      mftp_watts: Math.round(model.power),
      delta_from_configured_watts: eftp - configured,
      confidence: { level: score > 66 ? 'high' : score > 33 ? 'medium' : 'low', score },
      evidence,
    },
    durability: tired
      ? { status: 'ready', duration_seconds: DURABILITY_SECONDS, buckets }
      : missing(c, 'تمرین طولانی کافی در این بازه نیست.'),
    power_model: {
      status: 'ready',
      cp_watts: Math.round(model.power),
      w_prime_kj: rounded(model.reserve / 1000, 1),
      p_max_watts: Math.round(curve.find(({ interval }) => interval === 5)?.value ?? 0),
      r_squared: rounded(model.fit, 3),
    },
    w_prime_balance: {
      status: 'ready',
      workout_id: hardest.id,
      points: reserveBalance(hardest, model.power, model.reserve),
    },
  };
}

export function curveRoutes(app: App) {
  const path = '/api/v1/mobile/analyze';

  app.get(`${path}/power-duration-curve/user/:id`, (c) => {
    const person = subject(c, c.req.param('id'));
    const table = c.req.query('peak_type') ?? 'pw_peak';
    demand({
      peak_type:
        table in PEAK_TABLES || table === 'pace_by_distance_peak' || 'نوع رکورد معتبر نیست.',
    });
    const { from, to } = rangeOf(c, Number.POSITIVE_INFINITY);
    const excluded = number(c.req.query('exclude_workout_id'));
    const type = number(c.req.query('workout_type_id'));
    // Without a type, or with type 0, every sport is let through.
    const workouts = recorded(c.var.store, person.id, from, to).filter(
      (each) => each.id !== excluded && (!type || each.workout_type_id === type),
    );
    // Old records were brought along without their workouts.
    const kept = addDays(c.var.store.today, -700);
    const curve = peakCurve(workouts, table).map((point) => {
      const day = workouts.find(({ id }) => id === point.workout_id)?.workout_day ?? '';
      // The figure stays in the curve and only its link to the workout is cleared.
      return day < kept ? { ...point, workout_id: null } : point;
    });
    return ok(c, { curve });
  });

  app.get(`${path}/advanced-performance/user/:id`, (c) =>
    ok(c, advanced(c, subject(c, c.req.param('id')))),
  );
}
