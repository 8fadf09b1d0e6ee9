import { expect, it } from 'vitest';
import { holdTurnedPage } from './holdTurnedPage';

it.each([
  ['right at the end', 300, 60, 0, true],
  ['right with more to come', 200, 60, 0, false],
  ['left at the beginning', 0, -60, 0, true],
  ['left further down', 200, -60, 0, false],
  ['along the chart', 300, 10, 60, false],
])('a drag to the %s holds the page or scrolls', (_, scrollTop, x, y, held) => {
  const surface = document.createElement('div');
  const scroller = surface.appendChild(document.createElement('div'));
  scroller.style.overflowY = 'auto';
  const text = scroller.appendChild(document.createElement('p'));
  Object.defineProperties(scroller, {
    scrollTop: { value: scrollTop },
    scrollHeight: { value: 690 },
    clientHeight: { value: 390 },
  });
  document.body.append(surface);
  const touch = (type: string, clientX: number, clientY: number) => {
    const event = new Event(type, { bubbles: true, cancelable: true });
    Object.assign(event, { touches: [{ clientX, clientY, target: text }] });
    text.dispatchEvent(event);
    return event.defaultPrevented;
  };
  const release = holdTurnedPage(surface);
  touch('touchstart', 100, 400);
  expect(touch('touchmove', 100 + x, 400 + y)).toBe(held);
  release();
  surface.remove();
});
