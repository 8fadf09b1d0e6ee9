import { createContext } from 'react';

/**
 * One rule for every chart: sideways drags belong to the chart, upright ones to the page. Until a
 * finger has gone far enough to tell, it is pending; what was decided stays until it lifts.
 */
export type Direction = 'pending' | 'horizontal' | 'vertical';

/** In browsers, where a click trembles more than a finger's tap. */
export function pointerDirection(dx: number, dy: number): Direction {
  const [across, along] = [Math.abs(dx), Math.abs(dy)];
  if (along > across && along > 10) return 'vertical';
  return across > 8 && across >= along ? 'horizontal' : 'pending';
}

export function fingerDirection(dx: number, dy: number): Direction {
  const [across, along] = [Math.abs(dx), Math.abs(dy)];
  if (along > across && along > 6) return 'vertical';
  return across > 4 && across > along ? 'horizontal' : 'pending';
}

/** Whether what is drawn below stands turned by a quarter, clockwise: sideways is then upright. */
export const ChartTurned = createContext(false);
