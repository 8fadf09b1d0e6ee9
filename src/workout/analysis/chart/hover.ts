import { useSyncExternalStore } from 'react';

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
export function createStreamHover() {
  let index: number | null = null;
  let data: StreamHoverData | null = null;
  const listeners = new Set<() => void>();
  const tell = () => {
    for (const listener of listeners) listener();
  };
  return {
    index: () => index,
    data: () => data,
    /** For `onHoverIndex` and `onHoverData` of the chart. */
    setIndex(next: number | null) {
      if (next === index) return;
      index = next;
      tell();
    },
    setData(next: StreamHoverData | null) {
      if (next === data) return;
      data = next;
      tell();
    },
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
}

export type StreamHover = ReturnType<typeof createStreamHover>;

export const useHoverIndex = ({ subscribe, index }: StreamHover): number | null =>
  useSyncExternalStore(subscribe, index, index);

export const useHoverData = ({ subscribe, data }: StreamHover): StreamHoverData | null =>
  useSyncExternalStore(subscribe, data, data);
