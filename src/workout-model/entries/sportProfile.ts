import { serverNumber } from '../numbers';
import { BIKE, CROSSTRAIN, MOUNTAIN_BIKE, REST_DAY, RUN, STRENGTH, SWIM } from '../sports/sportIds';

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
  [RUN, ['averageHeartRate', 'elevation']],
  [BIKE, cycling],
  [MOUNTAIN_BIKE, cycling],
  [SWIM, ['poolLength', 'stroke', 'swimSets']],
  [CROSSTRAIN, ['strengthLog']],
  [STRENGTH, ['strengthLog']],
]);

export function manualEntryCapabilities(sportId: unknown): EntryCapabilities {
  const id = serverNumber(sportId);
  const isOneOf = (...ids: number[]) => id !== null && ids.includes(id);
  return {
    duration: id !== REST_DAY,
    distance: !isOneOf(CROSSTRAIN, REST_DAY, STRENGTH),
    structured: isOneOf(RUN, BIKE, SWIM, MOUNTAIN_BIKE),
  };
}

export function sportEntryProfile(sportId: unknown): SportEntryProfile {
  const id = serverNumber(sportId);
  const inMetres = id === SWIM;
  return {
    ...manualEntryCapabilities(id),
    distanceUnit: inMetres ? 'meters' : 'km',
    distanceScale: inMetres ? 1 : 1000,
    details: detailsBySport.get(id) ?? ['sessionDetails'],
  };
}
