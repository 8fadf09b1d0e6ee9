import type { KeyBelow } from '#/locale/texts';

/** A stretch of form, which is fitness less fatigue. */
export interface TsbBand {
  key: KeyBelow<'chartReference.tsb'>;
  min: number;
  max: number;
  /** As it is shown; the signs tell to which side each bound belongs. */
  range: string;
  color: string;
}

const OVERLOAD: TsbBand = {
  key: 'overload',
  min: Number.NEGATIVE_INFINITY,
  max: -30,
  range: 'TSB ≤ −30',
  color: '#f19b7c',
};
const OPTIMAL: TsbBand = {
  key: 'optimal',
  min: -30,
  max: -10,
  range: '−30 < TSB < −10',
  color: '#48c9a0',
};

/** Every form lies in one of them. */
export const TSB_ZONES: readonly TsbBand[] = [
  OVERLOAD,
  OPTIMAL,
  { key: 'maintaining', min: -10, max: 5, range: '−10 ≤ TSB < 5', color: '#a7b5ca' },
  { key: 'fresh', min: 5, max: 30, range: '5 ≤ TSB < 30', color: '#72b7f7' },
  {
    key: 'recharging',
    min: 30,
    max: Number.POSITIVE_INFINITY,
    range: 'TSB ≥ 30',
    color: '#c2a2ed',
  },
];

/** The form to be in on the day of a race. */
export const TSB_RACE_RANGE: TsbBand = {
  key: 'race',
  min: 15,
  max: 25,
  range: '+15 … +25',
  color: '#a9bbff',
};

/** Those that charts shade behind the form. */
export const TSB_REFERENCE_BANDS: readonly TsbBand[] = [OVERLOAD, OPTIMAL, TSB_RACE_RANGE];
