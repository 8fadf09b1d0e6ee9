import { sportWithId } from '../sports/sportOf';
import { sports } from '../sports/sports';

/** What is entered for a sport, and in which unit. */
export interface SportEntryProfile {
  /** Takes a duration and a load. */
  duration: boolean;
  distance: boolean;
  structured: boolean;
  distanceUnit: 'meters' | 'km';
  /** Metres in one distance unit. */
  distanceScale: 1 | 1000;
  details: readonly EntryDetail[];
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

/** The numeric details with their highest values; the others are free text. */
export const DETAIL_LIMITS: Readonly<Partial<Record<EntryDetail, number>>> = {
  averagePower: 3000,
  averageHeartRate: 250,
  elevation: 30_000,
  poolLength: 1000,
};

export const sportEntryProfile = (sportId: unknown): SportEntryProfile =>
  sports[sportWithId(sportId) ?? 'Other'].entry;
