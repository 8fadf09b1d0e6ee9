import { BASE_HOST } from '#/backend/config';
import type { Answer } from '#/backend/types';

type Maybe<T> = T | null | undefined;
type Fields = Record<string, unknown>;
type ItemOf<List> = NonNullable<List> extends readonly (infer Item)[] ? Item : never;

const isRecord = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Where an answer may hold its payload: `data`, the `data` inside it, the body itself. */
function places(answer: unknown): unknown[] {
  const outer = isRecord(answer) ? answer.data : undefined;
  const inner = isRecord(outer) ? outer.data : undefined;
  return [outer, inner, answer];
}

/** A field of the payload, from the first place that has it. */
export function answerField<T, K extends keyof T & string>(
  answer: Maybe<Answer<T>>,
  key: K,
): NonNullable<T[K]> | undefined {
  const holder = places(answer).find(
    (place) => isRecord(place) && Object.hasOwn(place, key) && place[key] != null,
  );
  return (holder as T | undefined)?.[key] ?? undefined;
}

/** A list that the payload holds under a name; without a name, the payload that is a list. */
export function answerList<T, K extends keyof T & string>(
  answer: Maybe<Answer<T>>,
  key: K,
): ItemOf<T[K]>[];
export function answerList<Item>(answer: Maybe<Answer<Item[]>>): Item[];
export function answerList(answer: Maybe<Answer<unknown>>, key?: string): unknown {
  const candidates = places(answer).map((place) =>
    key === undefined ? place : isRecord(place) && place[key],
  );
  return candidates.find(Array.isArray) ?? [];
}

/** The payload itself, where it is one record: the innermost `data`, else the body. */
export function answerRecord<T>(answer: Maybe<Answer<T>>): T | undefined {
  const [outer, inner, body] = places(answer);
  return [inner, outer, body].find(isRecord) as T | undefined;
}

/**
 * The address where a service asks the user to link it. Only secure web addresses, and those of the
 * app's own server, may be opened.
 */
export function authorisationAddress(
  answer: Maybe<Answer<{ auth_url?: string | null }>>,
): string | undefined {
  const address = String(answerField(answer, 'auth_url') ?? '');
  const safe = ['https://', `${BASE_HOST || globalThis.location?.origin}/`];
  return safe.some((start) => address.startsWith(start)) ? address : undefined;
}
