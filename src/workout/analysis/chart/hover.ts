import { createHeld, useHeld } from '#/backend/store/held';

/** One figure of a row of figures. */
export interface MapMetric {
  key: string;
  label: string;
  /** As it is shown. */
  value: string;
  color?: string;
}

export interface StreamHoverData {
  timeSeconds: number;
  rows: MapMetric[];
}

/**
 * The sample under the finger. It changes with every frame, so it is no state of a screen: what shows
 * it listens.
 */
export const createStreamHover = () => ({
  index: createHeld<number | null>(null),
  data: createHeld<StreamHoverData | null>(null),
});

export type StreamHover = ReturnType<typeof createStreamHover>;

export const useHoverIndex = ({ index }: StreamHover): number | null => useHeld(index);

export const useHoverData = ({ data }: StreamHover): StreamHoverData | null => useHeld(data);
