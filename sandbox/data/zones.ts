/*
 * Turns thresholds and an athlete's choice into labelled zones for heart rate, power or speed.
 * zonesOf takes the athlete's own bounds if there are some; otherwise it finds the chosen method
 * among those of the same kind, multiplies its fractions by the value from thresholdOf and closes
 * the last zone with a ceiling. The athlete's labels are laid over either result by position.
 * freshChoice supplies a starting choice, the first method listed for the kind.
 */
import type { Thresholds } from './workouts.ts';

export type ZoneKind = 'heart_rate' | 'power' | 'speed';

export interface Zone {
  label: string;
  minimum: number;
  maximum: number;
}

export interface ZoneMethod {
  id: number;
  name: string;
  calculation_type_id: number;
  /** Upper ends of the zones as fractions of the threshold; the last zone has none. */
  ends: number[];
  labels: string[];
}

const SEVEN = [
  'Active Recovery',
  'Endurance',
  'Tempo',
  'Threshold',
  'VO2 Max',
  'Anaerobic Capacity',
  'Neuromuscular',
];
const FIVE = ['Recovery', 'Aerobic', 'Tempo', 'Threshold', 'VO2 Max'];

export const ZONE_METHODS: Record<ZoneKind, ZoneMethod[]> = {
  heart_rate: [
    {
      id: 11,
      name: 'Joe Friel (5)',
      calculation_type_id: 1,
      ends: [0.85, 0.9, 0.95, 1],
      labels: FIVE,
    },
    {
      id: 12,
      name: 'Andy Coggan (5)',
      calculation_type_id: 1,
      ends: [0.69, 0.84, 0.95, 1.06],
      labels: FIVE,
    },
  ],
  power: [
    {
      id: 21,
      name: 'Andy Coggan (7)',
      calculation_type_id: 2,
      ends: [0.55, 0.75, 0.9, 1.05, 1.2, 1.5],
      labels: SEVEN,
    },
    {
      id: 22,
      name: 'British Cycling (5)',
      calculation_type_id: 2,
      ends: [0.6, 0.76, 0.9, 1.05],
      labels: FIVE,
    },
  ],
  speed: [
    {
      id: 31,
      name: 'Threshold Pace (5)',
      calculation_type_id: 3,
      ends: [0.78, 0.88, 0.95, 1.01],
      labels: FIVE,
    },
    {
      id: 32,
      name: 'Distance and Time (5)',
      calculation_type_id: 7,
      ends: [0.78, 0.88, 0.95, 1.01],
      labels: FIVE,
    },
  ],
};

/** What an athlete chose for one kind of zones: a method, or bounds of their own. */
export interface ZoneChoice {
  /**
   * Ignored while custom is set; null without custom bounds gives no zones.
   */
  method: number | null;
  /**
   * Keyed by position from zero, so label 0 renames the lowest zone.
   */
  labels: Record<number, string>;
  custom: Zone[] | null;
}

export const freshChoice = (kind: ZoneKind): ZoneChoice => ({
  method: ZONE_METHODS[kind][0]?.id ?? null,
  labels: {},
  custom: null,
});

const round = (value: number, digits: number) => Number(value.toFixed(digits));

/**
 * Speed zones rest on the running threshold; the swimming one is not consulted.
 */
export const thresholdOf = (kind: ZoneKind, now: Thresholds) =>
  kind === 'power' ? now.ftp : kind === 'heart_rate' ? now.lt_hr : now.run;

export function zonesOf(kind: ZoneKind, now: Thresholds, choice: ZoneChoice): Zone[] {
  const relabelled = (zone: Zone, index: number) => ({
    ...zone,
    label: choice.labels[index] ?? zone.label,
  });
  if (choice.custom) return choice.custom.map(relabelled);
  const method = ZONE_METHODS[kind].find((each) => each.id === choice.method);
  if (!method) return [];
  const threshold = thresholdOf(kind, now);
  const digits = kind === 'speed' ? 3 : 0;
  // Whole-number zones must not share a value, so each starts one above the last end. Speeds are
  // continuous and share their bounds.
  const gap = kind === 'speed' ? 0 : 1;
  // A power zone that ends at twenty times the threshold has no upper limit.
  const ceiling =
    kind === 'power' ? threshold * 20 : kind === 'heart_rate' ? now.max_hr : threshold * 1.5;
  // With an FTP of 250, method 21 ends at 138, 188, 225, 263, 300, 375 and 5000, so its second
  // zone runs from 139 to 188.
  const ends = [
    ...method.ends.map((end) => round(end * threshold, digits)),
    round(ceiling, digits),
  ];
  return ends.map((maximum, index) => {
    const before = ends[index - 1];
    const minimum = before === undefined ? 0 : before + gap;
    return relabelled(
      { label: method.labels[index] ?? `Zone ${index + 1}`, minimum, maximum },
      index,
    );
  });
}
