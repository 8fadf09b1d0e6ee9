/** A number, or its digits as text. Ids compare as numbers. */
export type Id = number | string;

/** A number, or a text that holds one. */
export type Numeric = number | string;

/** YYYY-MM-DD, at times followed by a time of day. */
export type DayText = string;

/**
 * A server body. The payload lies under `data`, at times under a second `data` inside it, or is
 * the body itself: the readers of `api/readers` find it in each of these places.
 */
export interface Answer<T> {
  data?: T | null;
  message?: string | null;
  status?: string | number | boolean | null;
}
