/*
 * Shapes stored workouts into the records that lists, the workout screen and its details send. The
 * summary is the base: the full record lays it over the statistics of the recording and adds
 * thresholds, comments and files, while the details cut the recording into laps, times in zones
 * and peaks. Thresholds are asked for as of the workout's own day, not today. Where a person or a
 * recording is missing, the functions here fall back to null or empty parts.
 */
import { fullName } from '../data/people.ts';
import { minMaxAvg, statisticsOf } from '../data/statistics.ts';
import type { Store } from '../data/store.ts';
import { TYPE_OF } from '../data/structures.ts';
import {
  dayOf,
  isDone,
  type Recording,
  rounded,
  type StoredFile,
  sportOf,
  typeRecord,
  type Workout,
} from '../data/workouts.ts';
import { zonesOf } from '../data/zones.ts';
import { annualRecords, peakTables } from './peakRecords.ts';
import { isDoubted } from './powerQuality.ts';

// Sports as FIT files number them.
const FIT_SPORTS = { run: 1, bike: 2, swim: 5 };

export const briefPerson = (store: Store, id: number) => {
  const person = store.people.get(id);
  if (!person) return null;
  return { id, full_name: fullName(person), profile_image: person.profile_image };
};

/**
 * Destructuring takes the content out, so the record describes a file without carrying its data.
 */
export const fileRecord = ({ content: _, ...file }: StoredFile) => file;

export function outcomeRecord(store: Store, workout: Workout) {
  const outcome = workout.athlete_outcome;
  if (outcome?.method !== 'linked_activity') return outcome;
  const linked = store.workouts.get(outcome.activity_id ?? 0);
  // The linked workout may be gone; the outcome then goes out as stored, without a title and day.
  if (!linked) return outcome;
  const { id, title, workout_day } = linked;
  return { ...outcome, linked_activity: { id, title, workout_day } };
}

/**
 * Average power wins over the sport: a run with it counts as POWER, a run without it as PACE,
 * anything else as HR. An average of 0 counts as none.
 */
const loadMethod = (workout: Workout) => {
  if (!workout.recording) return null;
  if (workout.power_average) return 'POWER';
  return sportOf(workout.workout_type_id) === 'run' ? 'PACE' : 'HR';
};

/** A workout as lists and the calendar show it. */
export function workoutSummary(store: Store, workout: Workout) {
  // These four are taken out so that the spread below does not send them raw; flags and counts
  // derived from them go out instead.
  const { recording, comments, files, created_by, ...fields } = workout;
  const sport = sportOf(workout.workout_type_id);
  const method = loadMethod(workout);
  const records = annualRecords(store, workout.user_id).get(workout.id) ?? [];
  // For a doubted workout only training_load_method says so; training_load still names the method
  // found above.
  return {
    ...fields,
    user: briefPerson(store, workout.user_id),
    workout_type: typeRecord(workout.workout_type_id),
    workout_subtype: null,
    athlete_outcome: outcomeRecord(store, workout),
    is_completed: isDone(workout),
    is_created_by_athlete: created_by === workout.user_id,
    fit_sport: recording && sport ? FIT_SPORTS[sport] : null,
    fit_file: recording ? `workout-${workout.id}.fit` : null,
    has_details: recording !== null,
    training_load: method && { method },
    training_load_method: isDoubted(store, workout)
      ? 'pwr_quarantined'
      : (method?.toLowerCase() ?? null),
    annual_records_count: records.length,
    comments_count: comments.length,
    files_count: files.length,
  };
}

const statistics = (store: Store, workout: Workout, recording: Recording) => {
  const person = store.people.get(workout.user_id);
  if (!person) return null;
  const now = store.thresholdsOn(person, dayOf(workout));
  return statisticsOf(recording, sportOf(workout.workout_type_id), now, person.weight);
};

/** A workout as its own screen shows it. */
export function workoutRecord(store: Store, workout: Workout) {
  const person = store.people.get(workout.user_id);
  const now = person && store.thresholdsOn(person, dayOf(workout));
  // The measured values decide whether a threshold is shown, and the thresholds of the day supply
  // the number. Without a measured ftp, the one in now is not sent.
  const known = person && store.measured(person);
  const whole = workout.recording && statistics(store, workout, workout.recording);
  // The order of the spreads matters: where the statistics and the summary share a name, the
  // summary wins, and the fields after them win over both. Without a recording the first spread
  // adds nothing.
  return {
    ...whole,
    ...workoutSummary(store, workout),
    running_metrics: whole?.running_metrics ?? null,
    annual_records: annualRecords(store, workout.user_id).get(workout.id) ?? [],
    setting: now && {
      ftp: known?.ftp && now.ftp,
      lt_hr: known?.lt_hr && now.lt_hr,
      max_hr: known?.max_hr && now.max_hr,
    },
    ftp_at_workout: (known?.ftp && now?.ftp) ?? null,
    athlete_weight: person?.weight ?? null,
    garmin_schedule_id: null,
    comments: workout.comments.map((comment) => ({
      ...comment,
      user: briefPerson(store, comment.user_id),
    })),
    files: workout.files.map(fileRecord),
  };
}

export function timeInZones(
  store: Store,
  workout: Workout,
  kind: 'heart_rate' | 'power' | 'speed',
) {
  const person = store.people.get(workout.user_id);
  const { recording } = workout;
  const values = recording?.track.series(kind);
  if (!person || !recording || !values) return [];
  const now = store.thresholdsOn(person, dayOf(workout));
  const zones = zonesOf(kind, now, store.zoneChoice(person.id, kind));
  // Brings a stored sample to the unit of the zones. Scaled speeds are in km/h but speed zones in
  // metres per second, so 18 km/h is compared as 5.
  const by = recording.scale[kind] / (kind === 'speed' ? 3.6 : 1);
  const seconds = zones.map(() => 0);
  for (const value of values) {
    // Only the upper limit is tested, so a value below the first zone counts in the first. A heart
    // rate of 140 still belongs to a zone that ends at 140, and 141 to the next; a speed equal to
    // the maximum already belongs to the next.
    const found = zones.findIndex((zone) => value * by < zone.maximum + (kind === 'speed' ? 0 : 1));
    // Values above the last maximum count in the last zone, so no second is lost from the
    // percentages.
    const index = found < 0 ? zones.length - 1 : found;
    seconds[index] = (seconds[index] ?? 0) + 1;
  }
  return zones.map((zone, index) => ({
    zone: index + 1,
    label: zone.label,
    time_in_seconds: seconds[index] ?? 0,
    percent_in_zone: rounded(((seconds[index] ?? 0) / values.length) * 100, 1),
  }));
}

/** Laps close by themselves: every five kilometres, on foot every one, in a pool at each wall. */
const LAP_METRES: Record<number, number> = { [TYPE_OF.run]: 1000, [TYPE_OF.swim]: 25 };

function lapEnds(workout: Workout, recording: Recording): number[] {
  const { seconds } = recording.track;
  const speed = recording.track.series('speed');
  // Recorded laps win over measured ones. Ends at 0 or at the end of the track are dropped, and
  // that end is added once below: 0, 600 and 1800 in a track of 1800 seconds give 600 and 1800.
  const ends: number[] = recording.laps?.filter((end) => end > 0 && end < seconds) ?? [];
  if (recording.laps) return [...ends, seconds];
  const length = LAP_METRES[workout.workout_type_id] ?? 5000;
  let covered = 0;
  for (let at = 0; speed && at < seconds; at++) {
    // Each sample lasts one second: at 18 km/h it adds 5 metres, so a lap of 1000 metres closes
    // after 200 samples.
    covered += ((speed[at] ?? 0) * recording.scale.speed) / 3.6;
    // The goal is counted from the start of the workout, not from the last lap: the third lap of a
    // run closes at 3000 metres, so overshooting one wall or kilometre does not shift the next.
    if (covered >= length * (ends.length + 1)) ends.push(at + 1);
  }
  // What is left after the last full lap becomes a shorter lap. Without speeds the whole track is
  // a single one.
  if (ends.at(-1) !== seconds) ends.push(seconds);
  return ends;
}

export function workoutDetails(store: Store, workout: Workout) {
  const { recording } = workout;
  const person = store.people.get(workout.user_id);
  // Has the same keys as the full answer, so a client reads both in the same way.
  const empty = { min_max_avg: {}, lap_data: [], zones: { hr_zones: [], pw_zones: [] }, peaks: {} };
  if (!recording || !person) return empty;
  const now = store.thresholdsOn(person, dayOf(workout));
  const sport = sportOf(workout.workout_type_id);
  let from = 0;
  const laps = lapEnds(workout, recording).map((to, lap) => {
    const stretch = statisticsOf(recording, sport, now, person.weight, from, to);
    const clock = recording.habits?.plainLaps ? 0 : recording.startsAt;
    const start = clock + from;
    // Hands the end of this lap on as the start of the next. It has to stay after the statistics
    // and the start time, which need the old value, and the laps have to be mapped in order.
    from = to;
    // Laps are numbered from 0, while timeInZones numbers its zones from 1.
    return {
      lap,
      start_time: start,
      time_stamp: clock + to,
      total_elapsed_time: stretch.total_time,
      total_timer_time: stretch.total_time,
      total_distance: rounded(stretch.distance / 1000, 3),
      avg_heart_rate: stretch.avgHeartRate,
      avg_power: stretch.avgPower,
      avg_speed: stretch.min_max_avg.speed?.avg ?? null,
      avg_cadence: stretch.min_max_avg.cadence?.avg ?? null,
      tss: stretch.tss,
      running_metrics: stretch.running_metrics,
    };
  });
  return {
    min_max_avg: minMaxAvg(recording),
    lap_data: laps,
    zones: {
      hr_zones: timeInZones(store, workout, 'heart_rate'),
      pw_zones: timeInZones(store, workout, 'power'),
    },
    peaks: recording.habits?.withoutPeaks ? {} : peakTables(workout, person.weight),
  };
}
