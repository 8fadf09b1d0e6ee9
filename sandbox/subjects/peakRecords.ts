/*
 * Finds the best efforts in workout recordings and tells which of them broke a best of their year.
 * peakValues turns a type name into a channel and a length through readPeakType and takes one peak
 * from each recording. annualRecords replays those values in order, and both results are kept per
 * athlete through store.derived. peakTables works on a single workout and keeps nothing.
 */
import type { Day } from '../data/days.ts';
import { INTERVALS, PEAK_TABLES, peakOf } from '../data/peaks.ts';
import type { Store } from '../data/store.ts';
import type { Channel } from '../data/tracks.ts';
import { dayOf, rounded, type Workout } from '../data/workouts.ts';

export interface PeakValue {
  workout: Workout;
  day: Day;
  /**
   * Seconds per kilometre for pace, otherwise the unit of the channel, rounded to one decimal.
   */
  value: number;
}

/**
 * Pace has no channel of its own and is worked out from speed. No name here is the start of
 * another, so the prefix search in readPeakType cannot pick the wrong one.
 */
const SERIES: Record<string, Channel> = {
  power: 'power',
  heart_rate: 'heart_rate',
  pace: 'speed',
  speed: 'speed',
  cadence: 'cadence',
  elevation_gain: 'elevation_gain',
};

/** Splits "heart_rate20min" into its metric and the seconds of its effort. */
export function readPeakType(type: string) {
  const metric = Object.keys(SERIES).find((name) => type.startsWith(name));
  // The whole rest of the name must equal a known suffix; anything left over makes the type
  // unreadable and the result null.
  const interval = INTERVALS.find(([suffix]) => metric && type === metric + suffix);
  const channel = metric && SERIES[metric];
  return metric && interval && channel ? { metric, channel, seconds: interval[1] } : null;
}

/** Paces are better the fewer seconds a kilometre takes. */
export const isBetter = (metric: string, value: number, than: number) =>
  metric === 'pace' ? value < than : value > than;

/** The best value of every finished workout for one kind of effort, oldest first. */
export function peakValues(store: Store, athleteId: number, type: string): PeakValue[] {
  // The type is part of the key, so that the lists of different efforts do not replace each other.
  return store.derived(athleteId, `peaks ${type}`, () => {
    const read = readPeakType(type);
    if (!read) return [];
    return store.workoutsOf(athleteId).flatMap((workout) => {
      const { recording } = workout;
      const running = workout.workout_type_id === 1;
      if (!recording || (read.metric === 'pace' && !running)) return [];
      const peak = peakOf(recording, read.channel, read.seconds);
      if (!peak) return [];
      // Speed in kilometres per hour becomes seconds per kilometre: 12 gives 300.
      const value = read.metric === 'pace' ? 3600 / peak.value : peak.value;
      return [{ workout, day: dayOf(workout), value: rounded(value, 1) }];
    });
  });
}

/** The efforts that are followed for everyone. */
export const COMMON_PEAKS = ['power', 'heart_rate', 'pace'].flatMap((metric) =>
  ['5sec', '1min', '5min', '20min', '60min'].map((length) => metric + length),
);

/** The bests of their year that each workout broke. */
export function annualRecords(store: Store, athleteId: number) {
  return store.derived(athleteId, 'annual records', () => {
    const broken = new Map<number, object[]>();
    for (const type of COMMON_PEAKS) {
      const metric = readPeakType(type)?.metric ?? '';
      let year = '';
      let best = 0;
      for (const { workout, day, value } of peakValues(store, athleteId, type)) {
        // The first value of a year only sets the mark and is no record. Within one year 250, 260,
        // 255, 270 yields records for 260 and 270, with improvements of 4 and 3.8 percent. This
        // relies on the values coming oldest first.
        if (day.slice(0, 4) !== year) {
          year = day.slice(0, 4);
          best = value;
        } else if (isBetter(metric, value, best)) {
          const records = broken.get(workout.id) ?? [];
          // Math.abs makes a faster pace count as a gain: from 300 down to 285 is 5 percent.
          records.push({
            year: Number(year),
            peak_type: type,
            value,
            previous_value: best,
            improvement_percentage: rounded(Math.abs(value / best - 1) * 100, 1),
            sport: workout.workout_type_id === 1 ? 'running' : 'cycling',
          });
          broken.set(workout.id, records);
          best = value;
        }
      }
    }
    return broken;
  });
}

/** The peak tables of one workout. */
export function peakTables(workout: Workout, weight: number | null) {
  const { recording } = workout;
  if (!recording) return {};
  // The server has tables of both kinds: "power5sec" beside "5".
  const named = workout.id % 2 === 1;
  const tables = Object.entries(PEAK_TABLES).map(([table, channel]) => {
    const entries = INTERVALS.flatMap(([suffix, seconds]) => {
      const peak = peakOf(recording, channel, seconds);
      if (!peak || (channel === 'elevation_gain' && suffix === 'max')) return [];
      // The peak's start is counted from the start of the recording. The end is inclusive, so five
      // seconds from 100 end at 104.
      const begin = recording.startsAt + peak.begin;
      const interval = suffix === 'max' ? 0 : seconds;
      // Spreading a false, null or zero condition adds nothing, so wkg appears only for power and
      // a known weight.
      const entry = {
        interval,
        label: suffix === 'max' ? 'Max' : suffix,
        value: rounded(peak.value, 1),
        ...(channel === 'power' && weight && { wkg: rounded(peak.value / weight, 2) }),
        begin,
        end: begin + seconds - 1,
      };
      // Odd workout ids get keys such as "power5sec", even ones the bare seconds, where "max"
      // becomes "0".
      return [[named ? channel + suffix : String(interval), entry] as const];
    });
    return [table, Object.fromEntries(entries)] as const;
  });
  // Tables without a single entry are left out rather than sent empty.
  return Object.fromEntries(tables.filter(([, table]) => Object.keys(table).length));
}
