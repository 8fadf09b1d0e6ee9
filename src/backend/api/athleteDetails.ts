import type { Athlete, Id } from '#/backend/types';
import { ApiService } from './apiService';
import { answerField, answerRecord } from './readers';

/** What the server knows of an athlete beyond the roster; fails where the answer has none of it. */
export async function readAthleteDetails(id: Id): Promise<Athlete> {
  const answer = await ApiService.getAthleteDetails(id);
  const details =
    answerField(answer, 'details') ?? (answerRecord(answer) as Partial<Athlete> | undefined);
  if (!details?.id) throw new Error('The answer holds no athlete');
  return details as Athlete;
}
