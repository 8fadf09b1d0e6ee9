import { afterEach, expect, test } from 'vitest';
import type { WorkoutRecord } from '#/backend/types';
import { calendarRecorderSport } from '#/calendar/days/workouts';
import { profilePeakSport } from '#/charts/dashboard/preview/profilePeaks';
import { setRuntimeLocale } from '#/locale/translate';
import { isRestDay } from '#/workout-model/days/restDay';
import { localSportName } from '#/workout-model/days/workoutItem';
import { sportEntryProfile } from '#/workout-model/entries/sportProfile';
import { isRunningWorkout } from '#/workout-model/running';
import { resolveSportIconName } from '#/workout-model/sports/sportIconName';
import { trainingLoadLabel } from './detail/summary/metrics/trainingLoadLabel';
import { annualRecordsForDisplay } from './detail/summary/records/annualRecords';

afterEach(() => setRuntimeLocale('fa'));

type Workout = Partial<WorkoutRecord>;

/** Whether it is a run or a rest day, what the recorder records, and the name of the load. */
const answersOf = (workout: Workout) => [
  [isRestDay(workout) && 'rest', isRunningWorkout(workout) && 'run'].filter(Boolean).join(),
  calendarRecorderSport(workout),
  trainingLoadLabel(workout),
];

/** By names: the icon, the answers, and the names that have them. */
const byName = [
  ['run-fast', 'run', 'running', 'rTSS', 'Run | Running | Trail running'],
  ['run-fast', 'run', 'running', 'rTSS', 'Trail run | Road running | Track running'],
  ['run-fast', '', 'heartRate', 'rTSS', 'Road run | Treadmill run'],
  ['run-fast', '', 'heartRate', 'TSS', 'Athletics | Track & field | الجري'],
  ['run-fast', '', 'running', 'TSS', 'دو و میدانی'],
  ['run-fast', 'run', 'running', 'TSS', 'دویدن'],
  ['dots-horizontal', 'run', 'running', 'TSS', 'دو'],
  ['bike-fast', '', 'cycling', 'TSS', 'Bike | Cycling | Bicycle | Road cycling'],
  ['bike-fast', '', 'cycling', 'TSS', 'دوچرخه | دوچرخه‌سواری | دوچرخه سواری'],
  ['bike-fast', '', 'heartRate', 'TSS', 'Ride | ركوب الدراجات | الدراجات الجبلية'],
  ['bike', '', 'cycling', 'TSS', 'Mountain biking | Mountain bike'],
  ['bike', '', 'heartRate', 'TSS', 'MTB | دوچرخه‌سواری کوهستان'],
  ['swim', '', 'heartRate', 'TSS', 'Swim | Swimming | شنا | شنای آزاد | السباحة'],
  ['wall', '', 'heartRate', 'TSS', 'Brick | Multisport | Triathlon | Duathlon'],
  ['wall', '', 'heartRate', 'TSS', 'سه‌گانه | دوگانه | تمرین چندگانه (شنا، دو، دوچرخه)'],
  ['weight-lifter', '', 'heartRate', 'TSS', 'Crosstrain | Crossfit | تمرین ترکیبی (کراس ترینینگ)'],
  ['dumbbell', '', 'heartRate', 'TSS', 'Strength | Weights | Gym | تمرین قدرتی | بدنسازی'],
  ['walk', '', 'heartRate', 'TSS', 'Walk | Walking | پیاده‌روی | المشي'],
  ['hiking', '', 'heartRate', 'TSS', 'Hike | Hiking | کوهنوردی'],
  ['rowing', '', 'heartRate', 'TSS', 'Rowing | قایقرانی | قایق‌رانی | التجديف'],
  ['ski-cross-country', '', 'heartRate', 'TSS', 'XC-Ski | Ski | اسکی صحرانوردی'],
  ['flag-checkered', '', 'heartRate', 'TSS', 'Race | مسابقه'],
  ['sofa-single', 'rest', undefined, 'TSS', 'Day off | Rest | Rest day | روز استراحت | استراحت'],
  ['dots-horizontal', 'rest', undefined, 'TSS', 'Recovery day'],
  ['timer-outline', '', 'heartRate', 'TSS', 'Custom | سفارشی'],
  ['yoga', '', 'heartRate', 'TSS', 'Yoga | Pilates | یوگا | پیلاتس'],
  ['soccer', '', 'heartRate', 'TSS', 'Football | Soccer | فوتبال'],
  ['basketball', '', 'heartRate', 'TSS', 'Basketball | بسکتبال'],
  ['tennis', '', 'heartRate', 'TSS', 'Tennis | تنیس'],
  ['dots-horizontal', '', 'heartRate', 'TSS', 'Other | سایر | أخرى | سباق | مخصص | يوم راحة'],
] as const;
const names = byName.flatMap((row) => row[4].split(' | '));

test.each(byName)('%s, %s, %s, %s: %s', (icon, kind, recorder, load, alike) => {
  for (const name of alike.split(' | ')) {
    const answers = answersOf({ workout_type: { english_name: name } });
    expect([name, resolveSportIconName(undefined, name), ...answers]).toEqual([
      ...[name, icon, kind, recorder, load],
    ]);
  }
});

test('some English names are shown in Persian', () => {
  const shown = names.map((name) => [name, localSportName(name)] as const);
  expect(Object.fromEntries(shown.filter(([name, persian]) => name !== persian))).toEqual({
    Run: 'دویدن',
    Running: 'دویدن',
    Bike: 'دوچرخه‌سواری',
    Cycling: 'دوچرخه‌سواری',
    Ride: 'دوچرخه‌سواری',
    Swim: 'شنا',
    Swimming: 'شنا',
    Walk: 'پیاده‌روی',
    Walking: 'پیاده‌روی',
    Strength: 'قدرتی',
    Rowing: 'قایقرانی',
    'Day off': 'روز استراحت',
    Brick: 'تمرین چندگانه (شنا، دو، دوچرخه)',
    Crosstrain: 'تمرین ترکیبی (کراس ترینینگ)',
    Custom: 'سفارشی',
    'Mountain bike': 'دوچرخه‌سواری کوهستان',
    Other: 'سایر',
    Race: 'مسابقه',
    'XC-Ski': 'اسکی صحرانوردی',
  });
  setRuntimeLocale('ar');
  expect(['Race', 'Mountain Bike', 'Walk'].map(localSportName)).toEqual([
    ...['سباق', 'الدراجات الجبلية', 'المشي'],
  ]);
  setRuntimeLocale('en');
  expect(names.map(localSportName)).toEqual(names);
});

const RUN = 'averageHeartRate elevation';
const RIDE = 'averagePower averageHeartRate elevation';
const SWIM = 'poolLength stroke swimSets';

/** By ids of workout types: the icon, the answers, and what is entered. */
test.each([
  [1, 'run-fast', 'run', 'running', 'rTSS', 'km, duration distance structured', RUN],
  [2, 'bike-fast', '', 'cycling', 'TSS', 'km, duration distance structured', RIDE],
  [3, 'swim', '', 'heartRate', 'TSS', 'meters, duration distance structured', SWIM],
  [4, 'wall', '', 'heartRate', 'TSS', 'km, duration distance', 'sessionDetails'],
  [5, 'weight-lifter', '', 'heartRate', 'TSS', 'km, duration', 'strengthLog'],
  [6, 'flag-checkered', '', 'heartRate', 'TSS', 'km, duration distance', 'sessionDetails'],
  [7, 'sofa-single', 'rest', undefined, 'TSS', 'km, ', 'sessionDetails'],
  [8, 'bike', '', 'cycling', 'TSS', 'km, duration distance structured', RIDE],
  [9, 'dumbbell', '', 'heartRate', 'TSS', 'km, duration', 'strengthLog'],
  [10, 'timer-outline', '', 'heartRate', 'TSS', 'km, duration distance', 'sessionDetails'],
  [11, 'ski-cross-country', '', 'heartRate', 'TSS', 'km, duration distance', 'sessionDetails'],
  [12, 'rowing', '', 'heartRate', 'TSS', 'km, duration distance', 'sessionDetails'],
  [13, 'dots-horizontal', '', 'heartRate', 'TSS', 'km, duration distance', 'sessionDetails'],
  [14, 'walk', '', 'heartRate', 'TSS', 'km, duration distance', 'sessionDetails'],
  [99, 'dots-horizontal', '', 'heartRate', 'TSS', 'km, duration distance', 'sessionDetails'],
])('type %s: %s, %s, %s, %s, %s, %s', (id, icon, kind, recorder, load, measures, details) => {
  const { distanceUnit, distanceScale, details: asked, ...takes } = sportEntryProfile(String(id));
  const taken = Object.entries(takes).flatMap(([name, takesIt]) => (takesIt ? name : []));
  const answers = answersOf({ workout_type: { id } });
  expect([resolveSportIconName(id), ...answers]).toEqual([icon, kind, recorder, load]);
  expect([`${distanceUnit}, ${taken.join(' ')}`, asked.join(' ')]).toEqual([measures, details]);
  expect(distanceScale).toBe(distanceUnit === 'km' ? 1000 : 1);
});

/** By the sport of a recorded file, over that of the type: the answers that depend on it. */
test.each([
  [1, 'run', 'rTSS', 'running', ['pace5k']],
  [2, '', 'TSS', 'cycling', []],
  [5, '', 'TSS', 'other', ['pace5k']],
])('a file of sport %s', (fit_sport, kind, load, peaks, paceRecords) => {
  const workout = { id: 1, fit_sport, workout_type: { id: 3 } };
  const records = [{ peak_type: 'pace5k', value: 300, previous_value: 310 }];
  const shown = annualRecordsForDisplay(records, workout).map(({ peak_type }) => peak_type);
  expect(answersOf(workout)).toEqual([kind, 'heartRate', load]);
  expect(profilePeakSport(null, { workouts: [workout] })).toBe(peaks);
  expect(shown).toEqual(paceRecords);
});
