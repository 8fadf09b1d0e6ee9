/*
 * Swaps a frame's page while the timed look at the former one is pending, and checks that the look
 * doesn't bring the old text back.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { WebPage } from './webPage';

test('a new page stays, although the one before is still being looked at', () => {
  vi.useFakeTimers();
  const page = (text: string) => (
    <WebPage html={`<head></head>${text}`} label="Chart" onMessage={vi.fn()} />
  );
  const { rerender } = render(page('A month'));
  const frame = screen.getByTitle<HTMLIFrameElement>('Chart');
  fireEvent.load(frame);
  // Takes its time to load.
  const wait = (event: Event) => event.stopPropagation();
  // Stopped on its way to the frame, the new page's load event can't restart the 500 ms begun by
  // the first.
  document.addEventListener('load', wait, true);
  onTestFinished(() => document.removeEventListener('load', wait, true));
  rerender(page('A year'));
  act(() => void vi.advanceTimersByTime(500));
  expect(frame.srcdoc).toContain('A year');
  vi.useRealTimers();
});
