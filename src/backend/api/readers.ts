import { BASE_HOST } from '#/backend/config';
import type { Answer } from '#/backend/types';

type Maybe<T> = T | null | undefined;
type Fields = Record<string, unknown>;
type ItemOf<List> = NonNullable<List> extends readonly (infer Item)[] ? Item : never;

export const isRecord = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** A text of the server's, also where it sent a number; anything else is none. */
export const textOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : '';

/** Whether the server says no to something, not merely nothing: it writes false, 0 or "0". */
export const isDenied = (mark: unknown): boolean => mark === false || mark === 0 || mark === '0';

/** A list, also where it came as a record with their places for names: PHP writes it so when some were taken out. */
export function listIn<Item = unknown>(value: unknown): readonly Item[] | undefined {
  if (Array.isArray(value)) return value;
  const names = isRecord(value) ? Object.keys(value) : [];
  const isList = names.length > 0 && names.every((name) => /^\d+$/.test(name));
  return isList ? Object.values(value as Record<string, Item>) : undefined;
}

/**
 * The records of a list that the server sent. What is no list counts as an empty one, and holes in
 * it are left out: screens take every item for a record.
 */
export const recordsOf = <Item extends object>(list: Maybe<readonly Item[]>): Item[] =>
  (listIn<Item>(list) ?? []).filter((item): item is Item => isRecord(item));

/** The same payload, holding nothing but records in the list of that name. */
export const withRecords = <T extends object, K extends keyof T>(payload: T, key: K): T => ({
  ...payload,
  [key]: recordsOf(payload[key] as Maybe<object[]>),
});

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

/** The records that the payload lists under a name; without a name, the payload is the list. */
export function answerList<T, K extends keyof T & string>(
  answer: Maybe<Answer<T>>,
  key: K,
): ItemOf<T[K]>[];
export function answerList<Item>(answer: Maybe<Answer<Item[]>>): Item[];
export function answerList(answer: Maybe<Answer<unknown>>, key?: string): unknown {
  const candidates = places(answer).map((place) =>
    key === undefined ? place : isRecord(place) && place[key],
  );
  return recordsOf(candidates.find((each) => listIn(each)) as object[]);
}

/** The list that the payload is, with its holes: for those in which places count. */
export const answerRows = <Item>(
  answer: Maybe<Answer<Item[]>>,
): readonly (Item | null)[] | undefined =>
  places(answer)
    .map((place) => listIn<Item | null>(place))
    .find((list) => list !== undefined);

/** Whether there is a list, if only an empty one: without any, nothing is known. */
export const hasList = <T>(answer: Answer<T>, key?: keyof T & string): boolean =>
  places(answer).some(
    (place) => listIn(key === undefined ? place : isRecord(place) && place[key]) !== undefined,
  );

/** The payload itself, where it is one record: the innermost `data`, else the body. */
export function answerRecord<T>(answer: Maybe<Answer<T>>): T | undefined {
  const [outer, inner, body] = places(answer);
  return [inner, outer, body].find(isRecord) as T | undefined;
}

/** A record with what stands only in the `data` inside it. */
export function withInner<T extends object>(record: T): T {
  const { data } = record as { data?: unknown };
  if (!isRecord(data)) return record;
  const own = Object.entries(record).filter(([, value]) => value != null);
  return { ...data, ...Object.fromEntries(own) } as T;
}

/** A record that the payload holds under a name, or that is the payload. */
export const answerPart = <T, K extends keyof T & string>(
  answer: Maybe<Answer<T>>,
  key: K,
): NonNullable<T[K]> | undefined =>
  answerField(answer, key) ?? (answerRecord(answer) as NonNullable<T[K]> | undefined);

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
