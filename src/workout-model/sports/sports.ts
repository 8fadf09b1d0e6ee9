import type { WorkoutTypeName } from '#/backend/catalogues/workoutTypes';
import type { SportEntryProfile } from '../entries/sportProfile';
import type { SportIconName } from './sportIconName';

/** A new sport begins among the workout types, with its id and its names. */
export type Sport = WorkoutTypeName | 'دو و میدانی';

interface SportFacts {
  /** What else it is called, in any language. */
  also: readonly string[];
  /** What the recorder is opened for; nothing where there is nothing to record. */
  recorder: 'running' | 'cycling' | 'heartRate' | undefined;
  icon: SportIconName;
  /** What is entered for a workout by hand. */
  entry: SportEntryProfile;
}

const plain: SportEntryProfile = {
  duration: true,
  distance: true,
  structured: false,
  distanceUnit: 'km',
  distanceScale: 1000,
  details: ['sessionDetails'],
};
const gym: SportEntryProfile = { ...plain, distance: false, details: ['strengthLog'] };
const run: SportEntryProfile = {
  ...plain,
  structured: true,
  details: ['averageHeartRate', 'elevation'],
};
const ride: SportEntryProfile = { ...run, details: ['averagePower', ...run.details] };
const swim: SportEntryProfile = {
  ...run,
  distanceUnit: 'meters',
  distanceScale: 1,
  details: ['poolLength', 'stroke', 'swimSets'],
};
const rest: SportEntryProfile = { ...plain, duration: false, distance: false };

/** What sets the sports apart. What shows a pace is told by `isRunningWorkout` in `running`. */
export const sports: Readonly<Record<Sport, SportFacts>> = {
  Run: {
    also: ['running', 'trail run', 'trail running', 'road running', 'track running', 'دویدن', 'دو'],
    recorder: 'running',
    icon: 'run-fast',
    entry: run,
  },
  Bike: {
    also: ['cycling', 'bicycle', 'road cycling', 'دوچرخه', 'دوچرخه سواری', 'دوچرخه‌سواری'],
    recorder: 'cycling',
    icon: 'bike-fast',
    entry: ride,
  },
  Swim: { also: [], recorder: 'heartRate', icon: 'swim', entry: swim },
  Brick: { also: [], recorder: 'heartRate', icon: 'wall', entry: plain },
  Crosstrain: { also: [], recorder: 'heartRate', icon: 'weight-lifter', entry: gym },
  Race: { also: [], recorder: 'heartRate', icon: 'flag-checkered', entry: plain },
  'Day Off': {
    also: ['rest', 'rest day', 'recovery day', 'روز استراحت', 'استراحت'],
    recorder: undefined,
    icon: 'sofa-single',
    entry: rest,
  },
  'Mountain Bike': {
    also: ['mountain biking'],
    recorder: 'cycling',
    icon: 'bike',
    entry: ride,
  },
  Strength: { also: [], recorder: 'heartRate', icon: 'dumbbell', entry: gym },
  Custom: { also: [], recorder: 'heartRate', icon: 'timer-outline', entry: plain },
  'XC-Ski': { also: [], recorder: 'heartRate', icon: 'ski-cross-country', entry: plain },
  Rowing: { also: [], recorder: 'heartRate', icon: 'rowing', entry: plain },
  Other: { also: [], recorder: 'heartRate', icon: 'dots-horizontal', entry: plain },
  Walk: { also: [], recorder: 'heartRate', icon: 'walk', entry: plain },
  /** Track and field isn't all running, but is recorded as it. */
  'دو و میدانی': { also: [], recorder: 'running', icon: 'run-fast', entry: plain },
};
