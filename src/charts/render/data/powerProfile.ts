/*
 * Builds the groups of a power profile chart, one for each effort length that has something to
 * show. The fixed list `INTERVALS` sets the order and the colours, and the report is looked up by
 * its keys. Efforts without any figure are dropped before they become bars, but the scale they
 * were measured by is sought among all efforts of that length.
 */
import { isRecord, listIn, recordsOf } from '#/backend/api/readers';
import { clamp } from '#/platform/clamp';
import { type PowerInterval, resolvePowerProfileReference, type Sex } from './powerProfileRanges';
import { givenText, n, type Row } from './rows';

export interface PowerProfileBar {
  wkg: number;
  /** From 0 to 100. */
  normalized: number;
  category: string;
  workoutId?: number;
  startDate?: string;
  endDate?: string;
  power?: number;
  weight?: number;
  color: string;
  color2: string;
}

export interface PowerProfileGroup {
  intervalKey: PowerInterval;
  referenceSex?: Sex;
  interval: string;
  color: string;
  color2: string;
  bars: PowerProfileBar[];
}

const INTERVALS = [
  { intervalKey: 'power5sec', interval: '5s', color: '#58E0D4', color2: '#13A89E' },
  { intervalKey: 'power1min', interval: '1min', color: '#F8C968', color2: '#E0A020' },
  { intervalKey: 'power5min', interval: '5min', color: '#B48BFF', color2: '#6C3CEB' },
  { intervalKey: 'power20min', interval: '20min', color: '#EA4782', color2: '#B5185A' },
] as const;

/** Ids are whole numbers above 0, which may come as texts. */
function workoutIdOf(value: unknown): number | undefined {
  // `parseInt` stops at the first character that is no digit, so '17a' gives 17, and 'x' gives
  // NaN, which the next line turns into undefined.
  const id = typeof value === 'number' ? value : Number.parseInt(String(value), 10);
  return Number.isFinite(id) && id > 0 ? id : undefined;
}

const dayOf = (value: unknown): string | undefined =>
  value ? String(value).slice(0, 10) : undefined;

/**
 * Keeps a missing figure apart from a 0; a text without a number still becomes 0 through `n`.
 */
const numberIfAny = (value: unknown): number | undefined => (value == null ? undefined : n(value));

/** The best efforts of four lengths, period by period. */
export function normPowerProfile(data: unknown): PowerProfileGroup[] {
  // The groups may lie under `report` or directly in the data.
  const report = isRecord(data) ? (data.report ?? data) : undefined;
  if (!isRecord(report)) return [];
  return INTERVALS.flatMap((group) => {
    const { intervalKey, color, color2 } = group;
    const sent = report[intervalKey];
    // A length may come as a list of efforts or as a single one, which is wrapped here so that
    // both go the same way.
    const efforts = recordsOf<Row>(listIn<Row>(sent) ?? [sent as Row]);
    const bars = efforts
      .filter((effort) => n(effort.normalized_value) > 0 || n(effort.watts_per_kg) > 0)
      .map((effort) => ({
        wkg: n(effort.watts_per_kg),
        normalized: clamp(n(effort.normalized_value), 0, 100),
        category: givenText(effort.category) ?? 'Untrained',
        workoutId: workoutIdOf(effort.workout_id),
        startDate: dayOf(effort.start_date),
        endDate: dayOf(effort.end_date),
        power: numberIfAny(effort.power),
        weight: numberIfAny(effort.weight),
        color,
        color2,
      }));
    if (bars.length === 0) return [];
    // Efforts whose bounds fit no scale add nothing, so this is the first match, or undefined if
    // there is none. For example, 'Good' from 3.11 to 3.6 over 20 minutes is found only on the
    // female scale.
    const [referenceSex] = efforts.flatMap(
      ({ category, min_range, max_range }) =>
        resolvePowerProfileReference(intervalKey, String(category), min_range, max_range) ?? [],
    );
    return [{ ...group, referenceSex, bars }];
  });
}
