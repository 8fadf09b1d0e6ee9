/*
 * Makes a full look for a chart out of an unknown stored value, with a fallback for each field
 * that is missing or unfit.
 */
import { isRecord } from '#/backend/api/readers';
import { clamp } from '#/platform/clamp';
import { isColor } from '../palette';

export interface ChartAppearance {
  kind: 'bar' | 'line';
  color: string;
  height: number;
  grid: boolean;
  labels: boolean;
  average: boolean;
  insight: boolean;
}

/** The look of a periodic chart, whole and valid whatever was stored. */
export function chartAppearance(stored: unknown): ChartAppearance {
  const look = isRecord(stored) ? stored : {};
  // A switch goes off at exactly `false`. A height of 0 or one that is no number becomes 280.
  return {
    kind: look.kind === 'line' ? 'line' : 'bar',
    color: isColor(look.color) ? look.color : '#F4B942',
    height: clamp(Number(look.height) || 280, 180, 600),
    grid: look.grid !== false,
    labels: look.labels !== false,
    average: look.average !== false,
    insight: look.insight !== false,
  };
}
