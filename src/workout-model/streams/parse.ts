import { isRecord, recordsOf } from '#/backend/api/readers';
import type { StreamRaw } from '#/backend/types';
import { positiveNumber, serverNumber } from '../numbers';
import { recordedPlace } from '../places';
import { isUnixTime, type StreamPoint } from './points';
import { sanitizeStreamSpeedSeries } from './speed';

type Fields = Record<string, unknown>;

/** The spacing of samples that carry no time at all. */
const DEFAULT_SPACING = 5;

/** The samples inside a server answer: a list, or a record with a map for each metric. */
export function extractStreamRaw(response: unknown): StreamRaw | null {
  const outer = isRecord(response) ? (response.data ?? response) : response;
  const inner = isRecord(outer) ? (outer.data ?? outer) : outer;
  if (Array.isArray(inner)) return inner;
  if (!isRecord(inner)) return null;
  return Array.isArray(inner.data) ? inner.data : inner;
}

export function parseStreamData(raw: unknown): StreamPoint[] {
  const samples = isRecord(raw) && Array.isArray(raw.data) ? raw.data : raw;
  if (Array.isArray(samples)) return sanitizeStreamSpeedSeries(parseSamples(recordsOf(samples)));
  return isRecord(samples) ? sanitizeStreamSpeedSeries(parseColumns(samples)) : [];
}

const isPaused = (value: unknown): boolean => value === true || value === 1 || value === '1';

function pointFrom(sample: Fields, timeSeconds: number, timestamp: number | null): StreamPoint {
  const unit = sample.cadenceUnit ?? sample.cadence_unit;
  const place = recordedPlace(
    serverNumber(sample.position_lat),
    serverNumber(sample.position_long),
  );
  return {
    timeSeconds,
    timestamp,
    paused: isPaused(sample.paused),
    durationSeconds: serverNumber(sample.rev_duration) ?? undefined,
    power: serverNumber(sample.power),
    heartRate: serverNumber(sample.heart_rate),
    cadence: serverNumber(sample.cadence),
    fractionalCadence: serverNumber(sample.fractional_cadence),
    cadenceUnit: typeof unit === 'string' ? unit : undefined,
    speed: positiveNumber(sample.speed ?? sample.enhanced_speed),
    altitude: serverNumber(sample.altitude ?? sample.enhanced_altitude),
    distanceM: serverNumber(sample.distance ?? sample.total_distance),
    positionLat: place.positionLat,
    positionLong: place.positionLong,
  };
}

function parseSamples(samples: readonly Fields[]): StreamPoint[] {
  const stampOf = (sample: Fields) => serverNumber(sample.timestamp ?? sample.time_stamp);
  const first = samples[0] ? stampOf(samples[0]) : null;
  // Among others that have a time, a sample without one was taken with its predecessor.
  let latest: number | null = null;
  return samples.map((sample, i) => {
    const timestamp = stampOf(sample);
    const sinceFirst = first === null || timestamp === null ? null : timestamp - first;
    latest =
      serverNumber(sample.elapsed_time) ??
      serverNumber(sample.time_seconds) ??
      sinceFirst ??
      latest;
    return pointFrom(sample, latest ?? i * DEFAULT_SPACING, timestamp);
  });
}

type MetricMap = Record<number, unknown>;

/** The timestamps that any of the maps has a value for, in ascending order. */
function timestampsOf(maps: readonly MetricMap[]): number[] {
  const stamps = new Set<number>();
  let before: string[] = [];
  for (const map of maps) {
    const keys = Object.keys(map);
    // Nearly always all maps have the same.
    const same = keys.length === before.length && keys.every((key, i) => key === before[i]);
    if (!same) for (const key of keys) stamps.add(Number(key));
    before = keys;
  }
  return Array.from(Float64Array.from(stamps).sort()).filter(Number.isFinite);
}

function parseColumns(columns: Fields): StreamPoint[] {
  const { time_stamp, timestamp, ...fields } = columns;
  const maps = Object.entries(fields).filter(([, column]) => isRecord(column)) as [
    string,
    MetricMap,
  ][];
  const listed: unknown[] | undefined = [time_stamp, timestamp].find(Array.isArray);
  const stamps = listed?.length ? listed.map(Number) : timestampsOf(maps.map(([, map]) => map));
  const first = stamps.length > 1 && isUnixTime(stamps[0]) ? stamps[0] : null;
  const unit = typeof fields.cadence_unit === 'string' ? fields.cadence_unit : undefined;
  const blank: Fields = { cadenceUnit: unit };
  for (const [name] of maps) blank[name] = undefined;
  const samples = stamps.map(() => ({ ...blank }));
  // One map after the other, which is far quicker than all of them for each sample. They are asked
  // by number, so that no inherited property can be found.
  for (const [name, map] of maps)
    stamps.forEach((stamp, i) => {
      (samples[i] as Fields)[name] = map[stamp];
    });
  return samples.map((sample, i) => {
    const stamp = stamps[i] ?? 0;
    const sinceFirst = first === null ? i * DEFAULT_SPACING : stamp - first;
    return pointFrom(sample, serverNumber(sample.elapsed_time) ?? sinceFirst, stamp);
  });
}
