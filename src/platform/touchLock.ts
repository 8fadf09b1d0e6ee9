export interface PageFinger {
  /** In the window. */
  x: number;
  y: number;
  /** What the finger came down on. */
  target: unknown;
}

export interface TouchWatch {
  onStart: (fingers: readonly PageFinger[]) => void;
  /** Answers whether the page is to stand still under the fingers. */
  onMove: (fingers: readonly PageFinger[]) => boolean;
  onEnd: () => void;
}

/** Phones decide by their responders who gets a finger: there is nothing to lock. */
export const watchPageTouches = (_element: unknown, _watch: TouchWatch): (() => void) => {
  return () => undefined;
};

export interface WheelZoom {
  clientX: number;
  clientY: number;
  currentTarget: unknown;
  /** How many times larger it is to be seen. */
  scale: number;
}

/** Phones zoom with two fingers. */
export const watchWheelZoom = (
  _element: unknown,
  _onZoom: (zoom: WheelZoom) => void,
): (() => void) => {
  return () => undefined;
};
