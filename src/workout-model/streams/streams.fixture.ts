import type { StreamPoint } from './points';

/** Samples one after the other; what a test doesn't name is missing. */
export const stream = (...samples: Partial<StreamPoint>[]): StreamPoint[] =>
  samples.map((sample, i) => ({
    timeSeconds: i,
    timestamp: null,
    paused: false,
    power: null,
    heartRate: null,
    cadence: null,
    fractionalCadence: null,
    speed: null,
    altitude: null,
    distanceM: null,
    positionLat: null,
    positionLong: null,
    ...sample,
  }));

/** `count` samples that the function makes from their position. */
export const streamOf = (
  count: number,
  sample: (index: number) => Partial<StreamPoint>,
): StreamPoint[] => stream(...Array.from({ length: count }, (_, i) => sample(i)));
