/** One recorded sample. A stream is a list of them, and is never changed in place. */
export interface StreamPoint {
  /** Seconds from the start. */
  timeSeconds: number;
  /** Wall-clock seconds. */
  timestamp: number | null;
  paused: boolean;
  /** The sample's own duration. */
  durationSeconds?: number;
  power: number | null;
  heartRate: number | null;
  cadence: number | null;
  fractionalCadence: number | null;
  cadenceUnit?: string;
  /** km/h, above 0. */
  speed: number | null;
  altitude: number | null;
  /** Cumulative; metres or kilometres, as the device recorded it. */
  distanceM: number | null;
  /** Degrees; both or neither. */
  positionLat: number | null;
  positionLong: number | null;
}

export type Stream = readonly StreamPoint[];

export type StreamMetric = 'power' | 'heartRate' | 'cadence' | 'speed' | 'altitude';

/** Wall-clock seconds are told from seconds of a workout by their size. */
export const isUnixTime = (seconds: number | null | undefined): seconds is number =>
  typeof seconds === 'number' && Number.isFinite(seconds) && seconds > 1_000_000_000;

/** Works something out once for each stream, however often a chart asks for it. */
export function oncePerStream<Result>(work: (stream: Stream) => Result) {
  const known = new WeakMap<Stream, { result: Result }>();
  return (stream: Stream): Result => {
    let entry = known.get(stream);
    if (!entry) known.set(stream, (entry = { result: work(stream) }));
    return entry.result;
  };
}

/** Whether the cadence counts steps. */
export const isInSteps = oncePerStream((points) =>
  points.some(({ cadenceUnit }) => cadenceUnit === 'spm'),
);
