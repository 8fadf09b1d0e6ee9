import { act, type ReactElement } from 'react';
import { createRoot } from 'react-dom/client';

const ROUNDS = 30;

function draw(element: ReactElement): number {
  const root = createRoot(document.createElement('div'));
  const start = performance.now();
  act(() => root.render(element));
  const taken = performance.now() - start;
  act(() => root.unmount());
  return taken;
}

/** How many times as long the first drawing takes: the fastest of each, drawn in turns. */
export function compareDrawing(
  ours: (round: number) => ReactElement,
  plain: (round: number) => ReactElement,
): number {
  let [our, their] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  for (let round = 0; round < ROUNDS; round += 1) {
    our = Math.min(our, draw(ours(round)));
    their = Math.min(their, draw(plain(round)));
  }
  return our / their;
}
