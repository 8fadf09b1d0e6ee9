/*
 * Sample workouts of three sports: a ride as planned, the same ride as done, a run and a swim.
 * Small builders make the repeated parts (comments, steps, blocks and laps), and ride is spread
 * from plannedRide, so a change to the plan reaches both. Distances of a workout are in metres but
 * those of its laps in kilometres: the swim's 16 laps of 0.025 make its 400 m. Some loads are
 * texts and others numbers, so readers of these records have to take both.
 */
import type { StructureBlock, WorkoutLap, WorkoutRecord } from '#/backend/types';

/** Workouts as the server sends them, with what each sport has of its own. */

const author = { full_name: 'نگار کریمی', profile_image: null };

/**
 * The last digit of the id becomes that of the day: id 1 is written on 2025-03-21, id 2 on the
 * 22nd. The remainder keeps the date valid for larger ids, though 2 and 12 then share a day.
 */
const comment = (id: number, description: string) => ({
  id,
  comment_type: 2,
  description,
  created_at: `2025-03-2${id % 10} 18:30:00`,
  user: author,
});

/**
 * Minutes become seconds, so 2.5 is stored as 150. The class hangs on the lower bound alone and 80
 * itself still counts as rest: 95 to 105 is active, 50 to 60 is rest.
 */
const step = (name: string, minutes: number, minValue: number, maxValue: number) => ({
  name,
  type: 'step',
  intensityClass: minValue > 80 ? 'active' : 'rest',
  length: { value: minutes * 60, unit: 'second' },
  targets: [{ minValue, maxValue, unit: 'percentOfFtp' }],
});

/**
 * Wraps a lone step in a block that is done once, so that it has the same shape as a repetition: a
 * length in repetitions and a list of steps.
 */
const single = (...values: Parameters<typeof step>): StructureBlock => ({
  type: 'step',
  length: { value: 1, unit: 'repetition' },
  steps: [step(...values)],
});

/**
 * The blocks last 15 + 4 × (8 + 2.5) + 10 = 67 minutes, which is the 4020 seconds that plannedRide
 * gives as its planned time. Change a step here and that total has to follow.
 */
export const intervals = {
  primaryLengthMetric: 'duration',
  primaryIntensityMetric: 'percentOfFtp',
  primaryIntensityTargetOrRange: 'range',
  structure: [
    single('Warm up', 15, 50, 60),
    {
      type: 'repetition',
      length: { value: 4, unit: 'repetition' },
      steps: [step('Threshold', 8, 95, 105), step('Easy', 2.5, 45, 55)],
    },
    single('Cool down', 10, 40, 50),
  ],
};

/**
 * Has planned figures but no actual time, distance or load, so it stands for a workout still to be
 * done.
 */
export const plannedRide: WorkoutRecord = {
  id: 1,
  user_id: 3,
  title: 'Threshold 4 × 8',
  description: null,
  workout_day: '2025-03-25 00:00:00',
  workout_type: { id: 2, name: 'دوچرخه', english_name: 'Bike' },
  total_time_planned: 4020,
  tss_planned: 78.4,
  if_planned: 0.84,
  structure: intervals,
  comments: [],
  files: [],
};

/**
 * Laps count from 0, so eight of them run from 0 to 7. The spread comes last: a lap that brings
 * its own number would replace the index.
 */
const lapsOf = (count: number, lap: (at: number) => WorkoutLap): WorkoutLap[] =>
  Array.from({ length: count }, (_, at) => ({ lap: at, ...lap(at) }));

/**
 * The spread has to come first, so that the id, day, comments and files below replace those of the
 * plan, while title, structure and planned time carry over. The average speed of 32.38 fits 38.45
 * km in 4275 s. Two of the files have no size, and the lap figures rise with the index: power goes
 * from 205 to 233.
 */
export const ride: WorkoutRecord = {
  ...plannedRide,
  id: 2,
  workout_day: '2025-03-21 00:00:00',
  fit_sport: 2,
  total_time: 4275,
  distance: 38_450,
  distance_planned: 36_000,
  tss_actual: '92.4',
  if_actual: 0.883,
  calories: 812.6,
  calories_planned: 760,
  training_load: { method: 'POWER' },
  feeling: 4,
  rpe: 7,
  comments: [
    comment(1, 'شروع خوبی داشتی؛ تکرار آخر را کمی آرام‌تر بزن.'),
    comment(2, 'Legs felt heavy after the second interval 🙂'),
    comment(3, 'پنجشنبه همین تمرین را با 5 تکرار می‌زنیم.'),
  ],
  files: [
    { id: 1, file_name: 'plan.pdf', file_path: 'workouts/1', file_size: 300 },
    { id: 2, file_name: 'descent.mp4', file_path: 'workouts/2', file_size: 2_621_440 },
    { id: 3, file_name: 'مسیر و برنامهٔ تغذیهٔ مسابقه در روزهای گرم.pdf', file_path: 'workouts/3' },
    { id: 4, file_name: 'bike fit.pdf', file_path: 'workouts/4', file_size: 1_048_576 },
    { id: 5, file_name: 'plan.docx', file_path: 'workouts/5' },
  ],
  annual_records: [
    {
      year: 2025,
      peak_type: 'power5min',
      value: 312,
      previous_value: 301,
      improvement_percentage: 3.65,
    },
    {
      year: 2025,
      peak_type: 'power20min',
      value: 271,
      previous_value: 264,
      improvement_percentage: 2.65,
    },
    {
      year: 2025,
      peak_type: 'heart_ratemax',
      value: 189,
      previous_value: 187,
      improvement_percentage: 1.07,
    },
  ],
  details: {
    min_max_avg: {
      heart_rate: { min: 92, avg: 148, max: 189 },
      power: { min: 0, avg: 214, max: 742 },
      cadence: { min: 0, avg: 87, max: 118 },
      speed: { min: 0, avg: 32.38, max: 61.2 },
    },
    lap_data: lapsOf(8, (at) => ({
      total_elapsed_time: 534,
      total_distance: 4.8 + at / 100,
      avg_heart_rate: 138 + at * 3,
      avg_power: 205 + at * 4,
      avg_speed: 32.4,
      avg_cadence: 87,
      tss: 11.5,
    })),
  },
};

/**
 * Its figures depend on each other: 5412 s over 16.32 km gives the pace of 331.6 s per km and the
 * speed of 10.86 km/h. Cadence is in cycles under details and doubled in running_metrics, 86
 * against 172. The vertical ratio has an average alone and several sensors are absent, which
 * covers partly and wholly missing figures. Lap index 16 is the short last one: 16 full kilometres
 * and 0.32 make up the distance.
 */
export const run: WorkoutRecord = {
  id: 3,
  user_id: 3,
  title: 'Long run',
  description: 'آرام و یکنواخت؛ نیم ساعت آخر کمی تندتر.',
  workout_day: '2025-03-22 00:00:00',
  workout_type: { id: 1, name: 'دویدن', english_name: 'Run' },
  fit_sport: 1,
  source: 'garmin_fit',
  total_time: 5412,
  total_time_planned: 5400,
  distance: 16_320,
  tss_actual: 104,
  if_actual: 0.832,
  calories: 1103,
  training_load: { method: 'PACE' },
  feeling: null,
  rpe: null,
  comments: [],
  files: [],
  annual_records: [
    {
      year: 2025,
      peak_type: 'speed20min',
      value: 12.4,
      previous_value: 12.1,
      improvement_percentage: 2.5,
      sport: 'running',
    },
    {
      year: 2025,
      peak_type: 'cadence5min',
      value: 88,
      previous_value: 86,
      improvement_percentage: 2.3,
      sport: 'running',
    },
  ],
  running_metrics: {
    steps: 15_512,
    avg_pace_seconds_per_km: 331.6,
    equivalent_pace_seconds_per_km: 326.2,
    load: { threshold_value: 3.7, grade_adjusted: true },
    rtss: 104.2,
    intensity_factor: 0.8322,
    calories: 1103,
    ascent_m: 142,
    descent_m: 139,
    aerobic_training_effect: 3.8,
    anaerobic_training_effect: 0.6,
    stride_length_estimated: true,
    raw_cadence_unit: 'cycles/min',
    distance_m: 16_320,
    cadence: { min: 128, avg: 172, max: 194 },
    stride_length: { min: 0.82, avg: 1.05, max: 1.31 },
    heart_rate: { min: 96, avg: 151, max: 176 },
    ground_contact_time: { min: 218, avg: 241, max: 288 },
    vertical_ratio: { avg: 8.4 },
  },
  details: {
    min_max_avg: {
      heart_rate: { min: 96, avg: 151, max: 176 },
      cadence: { min: 64, avg: 86, max: 97 },
      speed: { min: 0, avg: 10.86, max: 15.3 },
    },
    lap_data: lapsOf(17, (at) => ({
      total_elapsed_time: at === 16 ? 104 : 331,
      total_distance: at === 16 ? 0.32 : 1,
      avg_heart_rate: 140 + at,
      avg_cadence: 86,
      avg_speed: 10.86,
      tss: '6.4',
      running_metrics: { avg_pace_seconds_per_km: 331 - at },
    })),
  },
};

/** A short swim in a pool of 25 metres. */
export const swim: WorkoutRecord = {
  id: 4,
  user_id: 3,
  title: 'Technique',
  workout_day: '2025-03-23 00:00:00',
  workout_type: { id: 3, name: 'شنا', english_name: 'Swim' },
  fit_sport: 5,
  total_time: 745,
  distance: 400,
  distance_planned: 1500,
  training_load: { method: 'HR' },
  tss_actual: 9,
  comments: [],
  files: [],
  details: {
    min_max_avg: { heart_rate: { min: 88, avg: 126, max: 149 }, speed: { avg: 1.93, max: 3.1 } },
    lap_data: lapsOf(16, () => ({
      total_timer_time: 46.5,
      total_distance: 0.025,
      avg_heart_rate: 126,
    })),
  },
};
