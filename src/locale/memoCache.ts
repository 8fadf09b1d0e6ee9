import * as runtime from 'react/compiler-runtime';
import { getLocale } from './translate';

/**
 * The React Compiler keeps what a component drew as long as its props and state are the same. It
 * cannot know that every text and direction depends on the language too, so the build puts this
 * cache in the place of React's: the same one, emptied whenever the language has changed.
 */
const reactCache = (runtime as unknown as { c: (size: number) => unknown[] }).c;

const EMPTY = Symbol.for('react.memo_cache_sentinel');

export function c(size: number): unknown[] {
  const cache = reactCache(size + 1);
  const locale = getLocale();
  if (cache[size] !== locale) {
    cache.fill(EMPTY, 0, size);
    cache[size] = locale;
  }
  return cache;
}
