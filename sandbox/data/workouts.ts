import type { Day } from './days.ts';
import { clockText, dayNumber, dayText } from './days.ts';
import type { Person, Sport } from './people.ts';
import { type Load, type Structure, stress, TYPE_OF, WORKOUT_TYPES } from './structures.ts';
import type { Channel, Track } from './tracks.ts';

export interface Thresholds {
  from: Day;
  ftp: number;
  lt_hr: number;
  max_hr: number;
  rest_hr: number;
  /** Metres a second at the threshold, running and in the water. */
  run: number;
  swim: number;
}

/** What devices make of a recording. Stretches are in seconds. */
export interface DeviceHabits {
  /** Standing still with the clock stopped: marked, or without any samples. */
  pauses?: [number, number][];
  silences?: [number, number][];
  /** How long it looks for satellites, and sends places beyond the earth meanwhile. */
  lost?: number;
  /** Its samples come as one map for each field. */
  columns?: boolean;
  /** Its samples have no times. */
  timeless?: boolean;
  /** Its laps count from the start. */
  plainLaps?: boolean;
  withoutPeaks?: boolean;
  indoor?: boolean;
}

export interface Recording {
  track: Track;
  /** What one unit of each series of the track stands for. */
  scale: Record<Channel | 'altitude', number>;
  /** Unix seconds. */
  startsAt: number;
  /** Where on the map its loop lies; none for indoor training. */
  loop: number | null;
  /** The seconds at which its laps ended, where they were counted. */
  laps?: number[];
  habits?: DeviceHabits;
}

export interface Comment {
  id: number;
  workout_id: number;
  user_id: number;
  comment_type: number;
  description: string;
  created_at: string;
}

export interface StoredFile {
  id: number;
  file_name: string;
  mime_type: string;
  file_size: number;
  file_path: string;
  private: boolean;
  content: File;
}

export interface Outcome {
  method: string;
  status: string;
  note: string;
  load_method?: string | null;
  duration_seconds?: number | null;
  distance_meters?: number | null;
  tss_actual?: number | null;
  rpe?: number | null;
  details?: Record<string, unknown>;
  activity_id?: number;
}

/** The fields of a workout that its form writes. */
export interface WorkoutFields {
  title: string;
  description: string | null;
  workout_type_id: number;
  /** A date with a time of day, as the API writes it. */
  workout_day: string;
  structure: Structure | null;
  total_time_planned: number | null;
  distance_planned: number | null;
  tss_planned: number | null;
  if_planned: number | null;
  calories_planned: number | null;
  total_time: number | null;
  distance: number | null;
  tss_actual: number | null;
  if_actual: number | null;
  calories: number | null;
  power_average: number | null;
  max_power: number | null;
  heart_rate_minimum: number | null;
  heart_rate_average: number | null;
  heart_rate_maximum: number | null;
  avg_cadence: number | null;
  max_cadence: number | null;
  avg_speed: number | null;
  max_speed: number | null;
}

export interface Workout extends WorkoutFields {
  id: number;
  user_id: number;
  source: string | null;
  created_by: number;
  feeling: number | null;
  rpe: number | null;
  athlete_outcome: Outcome | null;
  comments: Comment[];
  files: StoredFile[];
  recording: Recording | null;
}

export const EMPTY_FIELDS: WorkoutFields = {
  title: '',
  description: null,
  workout_type_id: TYPE_OF.run,
  workout_day: '',
  structure: null,
  total_time_planned: null,
  distance_planned: null,
  tss_planned: null,
  if_planned: null,
  calories_planned: null,
  total_time: null,
  distance: null,
  tss_actual: null,
  if_actual: null,
  calories: null,
  power_average: null,
  max_power: null,
  heart_rate_minimum: null,
  heart_rate_average: null,
  heart_rate_maximum: null,
  avg_cadence: null,
  max_cadence: null,
  avg_speed: null,
  max_speed: null,
};

type Own = Pick<Workout, 'id' | 'user_id' | 'created_by'>;

/** A workout that nobody has done or said anything about. */
export const newWorkout = (fields: Own & Partial<Workout>): Workout => ({
  ...EMPTY_FIELDS,
  source: null,
  feeling: null,
  rpe: null,
  athlete_outcome: null,
  comments: [],
  files: [],
  recording: null,
  ...fields,
});

export const dayOf = (workout: Workout): Day => workout.workout_day.slice(0, 10);

export const typeRecord = (id: number) => {
  const name = WORKOUT_TYPES[id - 1] ?? 'Other';
  return { id, name, english_name: name };
};

export const sportOf = (typeId: number): Sport | null =>
  typeId === 1 ? 'run' : typeId === 2 || typeId === 8 ? 'bike' : typeId === 3 ? 'swim' : null;

export const rounded = (value: number, digits = 0) => {
  const factor = 10 ** digits;
  return Math.round(value * factor) / factor;
};

/** Speeds are in km/h here, as the API sends them. */
export function scaleFor(sport: Sport, person: Person, now: Thresholds, form = 1) {
  const riding = 12 + (6.5 * now.ftp) / (person.weight ?? 70);
  const speed = sport === 'bike' ? riding : now[sport] * 3.6;
  return {
    power: now.ftp * form,
    // The heart beats a little slower on very good days, and on tired ones.
    heart_rate: now.lt_hr * (1 - Math.abs(form - 1) * 0.4),
    speed: speed * form,
    cadence: 1,
    altitude: 1,
    elevation_gain: 1,
  };
}

export function kilocalories(
  sport: Sport | null,
  person: Pick<Person, 'weight'>,
  load: Pick<Load, 'seconds' | 'intensity'>,
  work?: number,
) {
  if (work !== undefined) return Math.round(work * 1.05);
  const hourly = (sport === 'run' ? 11.5 : 9) * (person.weight ?? 70) * load.intensity;
  return Math.round((load.seconds / 3600) * hourly);
}

/** Effort against the threshold: by power, else by speed where it tells, else by heart rate. */
export function intensityOf(
  { track, scale }: Recording,
  sport: Sport | null,
  now: Thresholds,
  from?: number,
  to?: number,
): number {
  const normal = (channel: Channel) => track.normalised(channel, from, to) * scale[channel];
  if (track.series('power')) return normal('power') / now.ftp;
  if ((sport === 'run' || sport === 'swim') && track.series('speed')) {
    return normal('speed') / (now[sport] * 3.6);
  }
  const heart = track.range('heart_rate', from, to);
  return heart ? ((heart.avg * scale.heart_rate) / now.lt_hr) ** 2 : 0.6;
}

/** The actual values of a workout, read off its recording. */
export function summarise(sport: Sport | null, person: Person, now: Thresholds, done: Recording) {
  const { track, scale } = done;
  const range = (channel: Channel) => {
    const found = track.range(channel);
    const by = scale[channel];
    return found && { min: found.min * by, avg: found.avg * by, max: found.max * by };
  };
  const whole = (value: number | undefined) => (value === undefined ? null : Math.round(value));
  const power = range('power');
  const heart = range('heart_rate');
  const cadence = range('cadence');
  const speed = range('speed');
  const intensity = intensityOf(done, sport, now);
  const load = { seconds: track.seconds, intensity, tss: stress(track.seconds, intensity) };
  const work = power ? (power.avg * track.seconds) / 1000 : undefined;
  return {
    total_time: track.seconds,
    distance: speed ? Math.round((speed.avg / 3.6) * track.seconds) : null,
    tss_actual: rounded(load.tss, 1),
    if_actual: rounded(intensity, 3),
    calories: kilocalories(sport, person, load, work),
    power_average: whole(power?.avg),
    max_power: whole(power?.max),
    heart_rate_minimum: whole(heart?.min),
    heart_rate_average: whole(heart?.avg),
    heart_rate_maximum: whole(heart?.max),
    avg_cadence: whole(cadence?.avg),
    max_cadence: whole(cadence?.max),
    avg_speed: speed && rounded(speed.avg, 2),
    max_speed: speed && rounded(speed.max, 2),
  };
}

export const isDone = (workout: Workout) =>
  Boolean(workout.total_time || workout.tss_actual || workout.recording);

/** What a workout adds to the training load: recorded, typed in, or reported by the athlete. */
export function loadOf(workout: Workout): number {
  if (workout.athlete_outcome?.status === 'not_done') return 0;
  return workout.tss_actual ?? workout.athlete_outcome?.tss_actual ?? 0;
}

// Everyone here trains in Tehran, three and a half hours ahead.
const ZONE_SECONDS = 12_600;

export const unixSeconds = (day: Day, secondsOfDay: number) =>
  dayNumber(day) * 86_400 + secondsOfDay - ZONE_SECONDS;

export function localClock(unix: number): { day: Day; seconds: number } {
  const local = unix + ZONE_SECONDS;
  return { day: dayText(Math.floor(local / 86_400)), seconds: local % 86_400 };
}

export const midnight = (day: Day) => clockText(day, 0);
