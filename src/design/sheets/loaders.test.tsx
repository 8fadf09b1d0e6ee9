/*
 * Checks what the loading displays tell assistive technology, and when the loader may move. The
 * texts are loaded beforehand, because the expected labels come from t. For the loader, the
 * animation loop and the system's answer on reduced motion are replaced, so that starts and stops
 * can be counted.
 */
import { act, cleanup, render, screen } from '@testing-library/react';
import { AccessibilityInfo, Animated } from 'react-native';
import { beforeAll, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { t } from '#/locale/translate';
import { NmLoader } from './NmLoader';
import { NmLoadingOverlay } from './NmLoadingOverlay';
import { XeltoProgressBar } from './XeltoProgressBar';

beforeAll(loadAllTexts);

test('an overlay is announced with its message, and shows none that only says "loading"', () => {
  const loading = t('dsControls.loading');
  // A missing message and one equal to the loading text have to come out alike: labelled, but with
  // no visible text.
  const shown = [undefined, loading, 'Saving'].map((message) => {
    render(<NmLoadingOverlay message={message} />);
    const status = screen.getByRole('status');
    const seen = [status.getAttribute('aria-label'), status.textContent];
    // Without this the next round would find two statuses, and getByRole throws on more than one.
    cleanup();
    return seen;
  });
  expect(shown).toEqual([
    [loading, ''],
    [loading, ''],
    ['Saving', 'Saving'],
  ]);
});

test('the loader moves only once the system allows it, and stops when it goes', async () => {
  const stop = vi.fn();
  const start = vi.fn();
  vi.spyOn(Animated, 'loop').mockReturnValue({ start, stop, reset: vi.fn() } as never);
  // Replaced as soon as the promise below is made, since its executor runs at once; the test then
  // decides when the system answers.
  let answer: (reduced: boolean) => void = () => undefined;
  vi.spyOn(AccessibilityInfo, 'isReduceMotionEnabled').mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  const { unmount } = render(<NmLoader />);
  expect(start).not.toHaveBeenCalled();
  await act(async () => answer(false));
  expect(start).toHaveBeenCalledTimes(1);
  unmount();
  expect(stop).toHaveBeenCalledTimes(1);
});

// 3 of 8 is 37.5 and rounds to 38. The NaN row gives no max and so uses the default of 100.
test.each([
  { value: 3, max: 8, now: '38' },
  { value: 7, max: 5, now: '100' },
  { value: -2, max: 5, now: '0' },
  { value: 5, max: 0, now: '0' },
  { value: Number.NaN, now: '0' },
])('a progress bar at $value of $max reports $now', ({ now, ...bar }) => {
  render(<XeltoProgressBar {...bar} />);
  expect(screen.getByRole('progressbar').getAttribute('aria-valuenow')).toBe(now);
});
