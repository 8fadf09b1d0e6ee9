/*
 * Holds Below to its two ways of showing the cards: soon after the ring is known, or after its
 * longest wait if it never is.
 */
import { act, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { noRing } from '#/devices/connections/ring/noRing';
import { RingConnection } from '#/shell/chrome/deviceConnections';
import { Below } from './Below';

const cards = 'Cards';

test('the cards wait until it is known whether a ring’s stands above them, but not for long', async () => {
  vi.useFakeTimers();
  const page = (ring: typeof noRing | null) => (
    <RingConnection value={ring}>
      <Below active>{cards}</Below>
    </RingConnection>
  );
  // Inside act, what a timer's promise sets in state is drawn before the next line looks.
  const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
  const { rerender, unmount } = render(page(null));
  await wait(100);
  expect(screen.queryByText(cards)).toBeNull();
  rerender(page(noRing));
  await wait(50);
  screen.getByText(cards);
  unmount();

  render(page(null));
  await wait(1000);
  screen.getByText(cards);
  vi.useRealTimers();
});
