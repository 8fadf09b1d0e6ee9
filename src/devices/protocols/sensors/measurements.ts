import { viewOf } from '#/platform/viewOf';

/** What a standard sensor is read for. A speed and cadence sensor can serve as either. */
export type SensorType = 'hr' | 'power' | 'speed' | 'csc';

export const ROAD_WHEEL_CIRCUMFERENCE_M = 2.105;

/** After this long without a turn the wheel or the crank stands. */
export const WHEEL_SPEED_FRESH_MS = 3000;

const TICKS_PER_SECOND = 1024;
/** Event times start over every 64 s: after a longer rest nobody knows how much time passed. */
const LONGEST_REST_MS = 60_000;
const LONGEST_SILENCE_MS = 10_000;
const MOST_TURNS = 200;
const MAX_KMH = 130;
const CADENCE_LIMIT = 300;

export function readHeartRate(bytes: Uint8Array): number | null {
  const wide = ((bytes[0] ?? 0) & 1) !== 0;
  if (bytes.length < (wide ? 3 : 2)) return null;
  return wide ? viewOf(bytes).getUint16(1, true) : (bytes[1] ?? null);
}

export const readPower = (bytes: Uint8Array): number | null =>
  bytes.length < 4 ? null : viewOf(bytes).getInt16(2, true);

interface Crank {
  turns: number;
  ticks: number;
}

function crankAt(bytes: Uint8Array, at: number): Crank | null {
  if (bytes.length < at + 4) return null;
  const view = viewOf(bytes);
  return { turns: view.getUint16(at, true), ticks: view.getUint16(at + 2, true) };
}

/** The crank's counters in a notification of a speed and cadence sensor. */
export function crankOfSensor(bytes: Uint8Array): Crank | null {
  const flags = bytes[0] ?? 0;
  return flags & 2 ? crankAt(bytes, flags & 1 ? 7 : 1) : null;
}

/** The crank's counters in a notification of a power meter, behind whatever else it sends. */
export function crankOfPowerMeter(bytes: Uint8Array): Crank | null {
  if (bytes.length < 4) return null;
  const flags = viewOf(bytes).getUint16(0, true);
  if (!(flags & 0x20)) return null;
  return crankAt(bytes, 4 + (flags & 1 ? 1 : 0) + (flags & 4 ? 2 : 0) + (flags & 0x10 ? 6 : 0));
}

/** Turns per minute from one reading of the crank's counters to the next. */
export class CrankCadence {
  private previous: (Crank & { changedAt: number }) | null = null;

  /** Only power meters tell that the crank stands; other sensors fall silent. */
  constructor(private readonly tellsStanding: boolean) {}

  read(crank: Crank | null, now = Date.now()): number | null {
    if (!crank) return null;
    const { previous } = this;
    if (previous?.turns === crank.turns && previous.ticks === crank.ticks) {
      const stands = now - previous.changedAt >= WHEEL_SPEED_FRESH_MS;
      return this.tellsStanding && stands ? 0 : null;
    }
    this.previous = { ...crank, changedAt: now };
    if (!previous || now - previous.changedAt > LONGEST_REST_MS) return null;

    const turns = (crank.turns - previous.turns) & 0xffff;
    const ticks = (crank.ticks - previous.ticks) & 0xffff;
    if (ticks === 0) return null;
    const cadence = Math.round((turns * TICKS_PER_SECOND * 60) / ticks);
    if (cadence >= CADENCE_LIMIT || (cadence === 0 && !this.tellsStanding)) return null;
    return cadence;
  }
}

/** Speed in km/h from one notification of a speed and cadence sensor to the next. */
export class WheelSpeed {
  private previous: {
    turns: number;
    ticks: number;
    changedAt: number;
    receivedAt: number;
  } | null = null;

  read(bytes: Uint8Array, now = Date.now()): number | null {
    const flags = bytes[0] ?? 0;
    if (!(flags & 1) || bytes.length < (flags & 2 ? 11 : 7)) return null;
    const view = viewOf(bytes);
    const turns = view.getUint32(1, true);
    const ticks = view.getUint16(5, true);

    const { previous } = this;
    if (previous?.turns === turns && previous.ticks === ticks) {
      previous.receivedAt = now;
      return now - previous.changedAt >= WHEEL_SPEED_FRESH_MS ? 0 : null;
    }
    this.previous = { turns, ticks, changedAt: now, receivedAt: now };
    if (!previous) return null;
    if (now - previous.receivedAt > LONGEST_SILENCE_MS) return null;
    if (now - previous.changedAt > LONGEST_REST_MS) return null;

    const turned = (turns - previous.turns) >>> 0;
    const passed = (ticks - previous.ticks) & 0xffff;
    if (passed === 0 || turned > MOST_TURNS) return null;
    const kmh = (turned * ROAD_WHEEL_CIRCUMFERENCE_M * TICKS_PER_SECOND * 3.6) / passed;
    return kmh <= MAX_KMH ? kmh : null;
  }
}
