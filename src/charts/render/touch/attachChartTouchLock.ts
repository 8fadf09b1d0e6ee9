import { watchPageTouches } from '#/platform/touchLock';
import { type Direction, pointerDirection } from './direction';

/** Narrower drawings are icons. */
const CHART_WIDTH = 100;

function isOnChart(target: unknown): boolean {
  const drawing = (target as Element | null)?.closest?.('svg');
  return drawing ? drawing.getBoundingClientRect().width >= CHART_WIDTH : false;
}

/** Keeps the page of a browser where it is while a finger moves sideways over a chart of a card. */
export function attachChartTouchLock(card: unknown): () => void {
  let start: { x: number; y: number } | undefined;
  let direction: Direction = 'pending';
  const reset = () => {
    start = undefined;
    direction = 'pending';
  };
  return watchPageTouches(card, {
    onStart(fingers) {
      reset();
      const [finger] = fingers;
      if (fingers.length === 1 && finger && isOnChart(finger.target)) start = finger;
    },
    onMove(fingers) {
      const [finger] = fingers;
      if (fingers.length !== 1 || !finger) reset();
      if (!start || !finger) return false;
      if (direction === 'pending') {
        direction = pointerDirection(finger.x - start.x, finger.y - start.y);
      }
      return direction === 'horizontal';
    },
    onEnd: reset,
  });
}
