/*
 * Sends touch events to a text inside a scrolling div, and checks how far the div scrolls and
 * whether the browser's own handling is prevented.
 */
import { expect, it } from 'vitest';
import { holdTurnedPage } from './holdTurnedPage';

it.each([
  ['right scrolls on', 60, 10, true, 260],
  ['left scrolls back', -60, 10, true, 140],
  ['along the chart is left to it', 10, 60, false, 200],
])('a drag to the %s', (_, x, y, held, scrolled) => {
  const surface = document.createElement('div');
  const scroller = surface.appendChild(document.createElement('div'));
  scroller.style.overflowY = 'auto';
  const text = scroller.appendChild(document.createElement('p'));
  // Content of 690 in a box of 390 makes the div count as a scroller. `scrollTop` has to be
  // writable, as the drag adds to it: 200 + 60 = 260.
  Object.defineProperties(scroller, {
    scrollTop: { value: 200, writable: true },
    scrollHeight: { value: 690 },
    clientHeight: { value: 390 },
  });
  document.body.append(surface);
  const touch = (type: string, clientX: number, clientY: number) => {
    // Without `cancelable`, `defaultPrevented` would stay false whatever the handler did.
    const event = new Event(type, { bubbles: true, cancelable: true });
    Object.assign(event, { touches: [{ clientX, clientY, target: text }] });
    text.dispatchEvent(event);
    return event.defaultPrevented;
  };
  // The hold has to begin before the first touch, since a move without a known start is ignored.
  const release = holdTurnedPage(surface);
  touch('touchstart', 100, 400);
  expect(touch('touchmove', 100 + x, 400 + y)).toBe(held);
  expect(scroller.scrollTop).toBe(scrolled);
  release();
  surface.remove();
});
