import { ATHLETE_ID, COACH_ID, OTHER_COACH_ID, UNCOACHED_ID } from '../data/people.ts';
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
): [number, CoachRequest] => [
  id,
  { id, coachId, athleteId, initiated_by, status: 'pending', replace: true },
];

/** Requests between coaches and athletes; one of each kind waits for an answer from the start. */
export const coachRequests = (store: Store) =>
  store.part(
    'coach requests',
    () =>
      new Map([
        request(1, COACH_ID, UNCOACHED_ID, 'athlete'),
        request(2, OTHER_COACH_ID, ATHLETE_ID, 'coach'),
      ]),
  );
