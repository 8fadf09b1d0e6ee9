import { isRecord } from '#/backend/api/readers';
import { ZONE_COLORS } from '../palette';
import { firstField, givenText, n, type Row, unwrapData } from './rows';

export interface ZoneDetail {
  label: string;
  hrs: number;
  color: string;
}

export const ZONE_KEYS = ['z1', 'z2', 'z3', 'z4', 'z5'] as const;

/** Hours in each zone; the fifth also counts those above it. */
type ZoneHours = Record<(typeof ZONE_KEYS)[number], number>;

export interface ZoneWeek extends ZoneHours {
  week: string;
  startDate?: string;
  endDate?: string;
  zoneDetails: ZoneDetail[];
}

export interface ZoneTotal {
  lbl: string;
  color: string;
  hrs: number;
}

const LAST = ZONE_KEYS.length - 1;

const zoneColor = (at: number): string => ZONE_COLORS[Math.min(at, LAST)] ?? '';

const hoursOf = (read: (at: number) => number): ZoneHours => {
  const [z1 = 0, z2 = 0, z3 = 0, z4 = 0, z5 = 0] = ZONE_KEYS.map((_, at) => read(at));
  return { z1, z2, z3, z4, z5 };
};

/** The first number in the name of a zone; names without one come last. */
const numberIn = (label: string): number => Number(/\d+/.exec(label)?.[0] ?? 999);

/**
 * Zones that are numbered as usual keep their numbers, also where the athlete spent no time in the
 * lower ones. Others have their place in the order.
 */
function readZones(minutes: Row): Pick<ZoneWeek, keyof ZoneHours | 'zoneDetails'> {
  const labels = Object.keys(minutes).sort((a, b) => numberIn(a) - numberIn(b));
  const numbered = labels.every((label) => numberIn(label) >= 1 && numberIn(label) <= 7);
  const zones = labels.map((label, at) => ({
    label,
    place: numbered ? numberIn(label) - 1 : at,
    hrs: Math.max(0, n(minutes[label]) / 60),
  }));
  return {
    ...hoursOf((zone) =>
      zones.reduce((sum, { place, hrs }) => sum + (Math.min(place, LAST) === zone ? hrs : 0), 0),
    ),
    zoneDetails: zones
      .filter(({ hrs }) => hrs > 0)
      .map(({ label, place, hrs }) => ({ label, hrs, color: zoneColor(place) })),
  };
}

const dayOf = (value: unknown): string | undefined => givenText(value)?.slice(0, 10) || undefined;

function weekOf(row: Row, at: number): ZoneWeek {
  const named = (...fields: string[]) => givenText(firstField(row, fields)) ?? String(at + 1);
  if (isRecord(row.zones)) {
    return {
      week: named('startDate', 'start_date', 'week', 'date'),
      startDate: dayOf(row.startDate ?? row.start_date),
      endDate: dayOf(row.endDate ?? row.end_date),
      ...readZones(row.zones),
    };
  }
  const hours = hoursOf((zone) => n(row[`z${zone + 1}`] ?? row[`zone_${zone + 1}`]));
  return {
    week: named('week', 'date', 'startDate'),
    ...hours,
    zoneDetails: totalsOf(hours).map(({ lbl, ...zone }) => ({ label: lbl, ...zone })),
  };
}

const totalsOf = (hours: ZoneHours): ZoneTotal[] =>
  ZONE_KEYS.map((key, at) => ({ lbl: `Z${at + 1}`, color: zoneColor(at), hrs: hours[key] })).filter(
    ({ hrs }) => hrs > 0,
  );

export const weekTotal = (hours: ZoneHours): number =>
  ZONE_KEYS.reduce((sum, key) => sum + hours[key], 0);

/** The weeks in which the athlete spent time in any zone. */
export const normZonesByWeek = (data: unknown): ZoneWeek[] =>
  unwrapData(data)
    .map(weekOf)
    .filter((week) => weekTotal(week) > 0);

export const deriveHrZones = (weeks: readonly ZoneWeek[]): ZoneTotal[] =>
  totalsOf(hoursOf((zone) => weeks.reduce((sum, week) => sum + week[ZONE_KEYS[zone] ?? 'z1'], 0)));
