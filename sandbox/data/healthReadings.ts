/*
 * Makes up the readings that a person's health devices send over a range of days. For each day and
 * device a seeded generator first decides whether it was worn, then strays from the usual value of
 * each measure. Totals that grow during the day are cut down for today. A Garmin watch also gets
 * the values of `watchedOn`, so these agree with whatever else uses that function.
 */
import { type Day, dayNumber, dayText } from './days.ts';
import { ATHLETE_ID, type Person } from './people.ts';
import { type Random, randomFrom } from './random.ts';
import type { Store } from './store.ts';
import { watchedOn } from './watch.ts';
import { localClock } from './workouts.ts';

export interface SeriesAbout {
  provider: string;
  metric: string;
  context: string;
  method: string;
  aggregation: string;
  unit: string;
  quality: string;
}

export interface HealthReading extends SeriesAbout {
  day: Day;
  value: number;
  /** How many raw readings it was made of. */
  samples: number;
}

/**
 * The first text is split at its spaces into metric, context and aggregation, so none of the three
 * may contain a space. The last part overrides the device's own method or the quality for a single
 * measure.
 */
type Measured = [
  names: `${string} ${string} ${string}`,
  unit: string,
  usual: number,
  spread: number,
  about?: Partial<SeriesAbout>,
];

interface Device {
  provider: string;
  method: string;
  /** On how many of the days it is worn. */
  worn: number;
  /** Metric, context and aggregation; unit; the usual value and how far it strays from it. */
  measures: Measured[];
}

const unverified = { quality: 'unverified', method: 'qring_unverified' };

/** What each kind of device tells beside what `watchedOn` knows of a Garmin watch. */
const DEVICES: Device[] = [
  {
    provider: 'garmin',
    method: 'device',
    worn: 1,
    measures: [
      ['activity.steps daily total', 'count', 9500, 4000],
      ['activity.distance daily total', 'm', 7400, 3000],
      ['activity.active_energy daily total', 'kcal', 780, 320],
      ['activity.total_energy daily total', 'kcal', 2450, 350],
      ['stress.score daily mean', 'score', 32, 12],
    ],
  },
  {
    provider: 'whoop',
    method: 'strap',
    worn: 0.85,
    measures: [
      ['heart_rate rest mean', 'bpm', 51, 4],
      ['heart_rate sleep mean', 'bpm', 55, 5],
      ['hrv.rmssd sleep mean', 'ms', 66, 16],
      ['sleep.total_duration sleep total', 's', 26_500, 4800],
      ['recovery.score daily latest', '%', 62, 30],
      ['spo2 sleep mean', '%', 96.5, 1.2],
      ['skin_temperature sleep mean', 'Cel', 33.9, 0.5],
    ],
  },
  {
    provider: 'zepp',
    method: 'band',
    worn: 0.6,
    measures: [
      ['hrv.sdnn sleep mean', 'ms', 78, 18],
      ['stress.score daily mean', 'score', 38, 14],
      ['skin_temperature_deviation sleep mean', 'Cel', 0, 0.4],
      ['activity.steps daily total', 'count', 9100, 3900],
    ],
  },
  {
    provider: 'qring',
    method: 'qring',
    worn: 0.8,
    measures: [
      ['heart_rate unknown sample', 'bpm', 63, 6, { method: 'ppg' }],
      ['hrv.device_index unknown sample', 'index', 48, 12, unverified],
      ['sleep.total_duration sleep total', 's', 25_800, 4500, { method: 'qring_sleep' }],
      ['spo2 unknown min', '%', 94, 2],
      ['spo2 unknown max', '%', 98.5, 0.5],
      ['skin_temperature unknown sample', 'Cel', 34.2, 0.4],
      ['stress.score unknown sample', 'score', 35, 12, { method: 'qring_stress' }],
    ],
  },
];

/**
 * Totals of sleep are left out, because a night is already complete in the morning and doesn't
 * grow with the day.
 */
const isCounted = ({ aggregation, context }: SeriesAbout) =>
  aggregation === 'total' && context !== 'sleep';

/** What a day's total has come to by now. */
function countedSoFar(store: Store, day: Day): number {
  // Days are compared as they stand; an earlier day is complete and counts in full.
  if (day < store.today) return 1;
  const { seconds } = localClock(store.now.getTime() / 1000);
  // The day fills up evenly from 6 to 22 o'clock: at 14:00 it is (14 - 6) / 16 = 0.5. The lower
  // limit keeps a little before six, the upper one stops at the full total.
  return Math.min(1, Math.max(0.02, (seconds / 3600 - 6) / 16));
}

function measuredOn(store: Store, { provider, method, measures }: Device, day: Day, by: Random) {
  return measures.map(([names, unit, usual, spread, about]): HealthReading => {
    const [metric = '', context = '', aggregation = ''] = names.split(' ');
    const fields = { provider, metric, context, method, aggregation, unit, quality: 'estimated' };
    // Strays evenly to both sides, so steps with 9500 and 4000 lie between 5500 and 13,500 before
    // the share of the day is applied.
    const strayed = usual + spread * by.between(-1, 1);
    const series = { ...fields, ...about };
    const share = isCounted(series) ? countedSoFar(store, day) : 1;
    // Small values keep one decimal and ignore the share. That works because every counted measure
    // has a usual value of at least 100; one below that would show its full total from early
    // morning.
    const value = usual < 100 ? Math.round(strayed * 10) / 10 : Math.round(strayed * share);
    // A total counts as one reading and draws nothing, so changing an aggregation also shifts the
    // values of the measures after it.
    const samples = aggregation === 'total' ? 1 : by.whole(40, 280);
    return { ...series, day, value, samples };
  });
}

function watched(person: Person, day: Day): HealthReading[] {
  // No draws from the device's generator here; the values come only from the person and the day.
  const { rhr, hrv, sleep } = watchedOn(person, day);
  const about = { provider: 'garmin', method: 'device', quality: 'estimated', day, samples: 1 };
  return [
    ['heart_rate', 'rest', 'mean', 'bpm', rhr],
    ['hrv.rmssd', 'sleep', 'mean', 'ms', hrv],
    ['sleep.total_duration', 'sleep', 'total', 's', sleep],
  ].map(([metric, context, aggregation, unit, value]) => ({
    ...about,
    ...({ metric, context, aggregation, unit, value } as Omit<HealthReading, keyof typeof about>),
  }));
}

/** All that the person's devices have sent of some days. The sample athlete has worn one of each kind. */
export function healthReadings(store: Store, person: Person, from: Day, to: Day): HealthReading[] {
  const readings: HealthReading[] = [];
  // Keeps the order of `DEVICES`, though the seed below uses the place in the full list, so
  // connecting one device doesn't change the readings of another.
  const devices = DEVICES.filter(
    ({ provider }) => person.connected_apps[provider] || person.id === ATHLETE_ID,
  );
  // Nothing is made for days after today. If `from` lies later than this, the result is empty.
  const last = Math.min(dayNumber(to), dayNumber(store.today));
  for (let number = dayNumber(from); number <= last; number += 1) {
    const day = dayText(number);
    for (const device of devices) {
      // Seeded by person, day and device, so a day reads the same whatever range is asked for. The
      // factor of ten leaves room for ten devices; reordering the list changes the values.
      const random = randomFrom(person.id * 1_000_000 + number * 10 + DEVICES.indexOf(device));
      // This draw comes before the measures, and a day not worn also leaves out the values from
      // `watched`.
      if (!random.chance(device.worn)) continue;
      readings.push(...measuredOn(store, device, day, random));
      if (device.provider === 'garmin') readings.push(...watched(person, day));
    }
  }
  return readings;
}
