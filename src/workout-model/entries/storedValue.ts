import { textOf } from '#/backend/api/readers';
import type { BodyMetricEntry } from '#/backend/types';

/** What a metric is sent as once it was emptied. Some servers keep the word, and hand it back. */
export const NO_VALUE = 'null';

/** The stored value of a metric as a text, empty where there is none. */
export function storedValue({ value }: BodyMetricEntry): string {
  const text = textOf(value);
  return text === NO_VALUE ? '' : text;
}
