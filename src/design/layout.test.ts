/*
 * Checks that the layout hook mirrors rows, text and chevrons when the runtime language goes from
 * English to Arabic.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { setRuntimeLocale } from '#/locale/translate';
import { useAppLayout } from './layout';

test('layouts turn round with the language, and stay the same between two changes', () => {
  setRuntimeLocale('en');
  const { result, rerender } = renderHook(useAppLayout);
  const english = result.current;
  rerender();
  // Compares identity, not content: the memo must return the same object while `isRtl` stays, or
  // whatever depends on it would run again.
  expect(result.current).toBe(english);
  expect(english).toMatchObject({ row: { flexDirection: 'row' }, chevronBackIcon: 'chevron-back' });
  act(() => setRuntimeLocale('ar'));
  expect(result.current).toEqual({
    row: { direction: 'ltr', flexDirection: 'row-reverse' },
    textAlign: 'right',
    chevronBackIcon: 'chevron-forward',
    chevronForwardIcon: 'chevron-back',
  });
});
