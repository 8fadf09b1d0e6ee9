import { serverNumber } from '../numbers';
import { REST_DAY, RUN } from '../sports/sportIds';

/** Ids of the built-in workout types that differ in what is entered for them. */
const sport = {
  run: RUN,
  bike: 2,
  swim: 3,
  crosstrain: 5,
  dayOff: REST_DAY,
  mountainBike: 8,
  strength: 9,
} as const;

interface EntryCapabilities {
  /** Takes a duration and a load. */
  duration: boolean;
  distance: boolean;
  structured: boolean;
}

export type EntryDetail =
  | 'averagePower'
  | 'averageHeartRate'
  | 'elevation'
  | 'poolLength'
  | 'stroke'
  | 'swimSets'
  | 'strengthLog'
  | 'sessionDetails';

/** What is entered for a sport, and in which unit. */
export interface SportEntryProfile extends EntryCapabilities {
  distanceUnit: 'meters' | 'km';
  /** Metres in one distance unit. */
  distanceScale: 1 | 1000;
  details: readonly EntryDetail[];
}

/** The numeric details with their highest values; the others are free text. */
export const DETAIL_LIMITS: Readonly<Partial<Record<EntryDetail, number>>> = {
  averagePower: 3000,
  averageHeartRate: 250,
  elevation: 30_000,
  poolLength: 1000,
};

const cycling: readonly EntryDetail[] = ['averagePower', 'averageHeartRate', 'elevation'];

const detailsBySport = new Map<number | null, readonly EntryDetail[]>([
  [sport.run, ['averageHeartRate', 'elevation']],
  [sport.bike, cycling],
  [sport.mountainBike, cycling],
  [sport.swim, ['poolLength', 'stroke', 'swimSets']],
  [sport.crosstrain, ['strengthLog']],
  [sport.strength, ['strengthLog']],
]);

export function manualEntryCapabilities(sportId: unknown): EntryCapabilities {
  const id = serverNumber(sportId);
  const isOneOf = (...ids: number[]) => id !== null && ids.includes(id);
  return {
    duration: id !== sport.dayOff,
    distance: !isOneOf(sport.crosstrain, sport.dayOff, sport.strength),
    structured: isOneOf(sport.run, sport.bike, sport.swim, sport.mountainBike),
  };
}

export function sportEntryProfile(sportId: unknown): SportEntryProfile {
  const id = serverNumber(sportId);
  const inMetres = id === sport.swim;
  return {
    ...manualEntryCapabilities(id),
    distanceUnit: inMetres ? 'meters' : 'km',
    distanceScale: inMetres ? 1 : 1000,
    details: detailsBySport.get(id) ?? ['sessionDetails'],
  };
}
