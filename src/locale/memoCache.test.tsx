import { act, render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { c } from './memoCache';
import { setRuntimeLocale } from './translate';
import { useLocale } from './useLocale';

const draw = vi.fn((locale: string) => locale);

/** As the compiler writes a component whose text has neither props nor state to depend on. */
function Compiled() {
  const kept = c(1);
  const { locale } = useLocale();
  if (kept[0] === Symbol.for('react.memo_cache_sentinel')) kept[0] = draw(locale);
  return kept[0] as string;
}

test('what a component drew is kept until the language changes', () => {
  const { container, rerender } = render(<Compiled />);
  rerender(<Compiled />);
  expect(draw).toHaveBeenCalledTimes(1);
  act(() => setRuntimeLocale('en'));
  expect(container.textContent).toBe('en');
});
