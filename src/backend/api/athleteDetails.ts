/*
 * Describes how the details of one athlete are named, asked for and found, and reads them by that
 * description; details without an id count as not found.
 */
import type { Athlete, Id } from '#/backend/types';
import { ApiService } from './apiService';
import { type Read, read } from './read';
import { answerPart } from './readers';

/** What the server knows of an athlete beyond the roster. */
export const athleteOf = (id: Id): Read<{ details?: Athlete }, Athlete> => ({
  name: `athlete:${id}`,
  athleteId: id,
  ask: (options) => ApiService.getAthleteDetails(id, options),
  find: (answer) => {
    const details = answerPart(answer, 'details');
    return details?.id ? details : undefined;
  },
});

export const readAthleteDetails = (id: Id): Promise<Athlete> => read(athleteOf(id));
