import {
  ATHLETE_ID,
  CAMPER_ID,
  COACH_ID,
  LONELY_COACH_ID,
  OTHER_COACH_ID,
  UNCOACHED_ID,
} from '../data/people.ts';
import type { Store } from '../data/store.ts';

export interface CoachRequest {
  id: number;
  coachId: number;
  athleteId: number;
  initiated_by: 'coach' | 'athlete';
  status: 'pending' | 'accepted' | 'declined';
  replace: boolean;
}

const request = (
  id: number,
  coachId: number,
  athleteId: number,
  initiated_by: CoachRequest['initiated_by'],
  status: CoachRequest['status'] = 'pending',
): [number, CoachRequest] => [id, { id, coachId, athleteId, initiated_by, status, replace: true }];

/**
 * Requests between coaches and athletes. One of each kind waits for an answer from the start, and so
 * does the first athlete of a coach who has none.
 */
export const coachRequests = (store: Store) =>
  store.part(
    'coach requests',
    () =>
      new Map([
        request(1, COACH_ID, UNCOACHED_ID, 'athlete'),
        request(2, OTHER_COACH_ID, ATHLETE_ID, 'coach'),
        request(3, LONELY_COACH_ID, CAMPER_ID, 'athlete'),
        request(4, COACH_ID, 105, 'athlete', 'accepted'),
        request(5, OTHER_COACH_ID, 105, 'coach', 'declined'),
      ]),
  );
