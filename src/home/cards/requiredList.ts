import { isRecord, recordsOf } from '#/backend/api/readers';
import type { Answer } from '#/backend/types';

/** The records of an answer that has to be a list: without one, the server hasn't answered. */
export function requiredList<Item extends object>(answer: Answer<Item[]> | null | undefined) {
  const outer: unknown = answer?.data;
  const list = [isRecord(outer) && outer.data, outer].find(Array.isArray);
  if (!list) throw new Error('The answer holds no list');
  return recordsOf<Item>(list);
}
