import type { RangeCalculation, WorkoutRecord } from '#/backend/types';
import { workoutDigits } from '#/design/text/digits';
import type { IconName } from '#/design/text/Icon';
import { MISSING } from '#/locale/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import type { TextKey } from '#/locale/texts';
import { serverNumber } from '#/workout-model/numbers';
import { formatIntensityPercent } from '#/workout-model/running';

/** The figures with a guide, in the order in which they are shown. */
export const STAT_GUIDE_KEYS = [
  'if',
  'normalizedPower',
  'work',
  'wkg',
  'variability',
  'ef',
  'pwhr',
  'balance',
  'ascent',
  'descent',
  'grade',
  'vam',
] as const;

export type StatGuideKey = (typeof STAT_GUIDE_KEYS)[number];

/** A whole workout, or a stretch of one: some figures have other names there. */
type PerformanceSource = Partial<WorkoutRecord> & RangeCalculation;

interface PerformanceField {
  /** Some have one name in all languages. */
  title: TextKey | 'W/kg' | 'VAM';
  icon: IconName;
  color: string;
  value: (source: PerformanceSource) => string;
}

/** A number with so many decimals at most; a text as it came. */
export function statValue(value: unknown, suffix = '', decimals = 1): string {
  const number = serverNumber(value);
  if (number !== null) return workoutDigits(`${formatMeasure(number, decimals)}${suffix}`);
  return typeof value === 'string' && value !== '' ? workoutDigits(value + suffix) : MISSING;
}

function bothLegs(leftShare: unknown): string {
  const share = serverNumber(leftShare);
  if (share === null) return MISSING;
  const left = Math.round(share);
  return workoutDigits(`${left} - ${100 - left}`);
}

export const performanceFields: Record<StatGuideKey, PerformanceField> = {
  if: {
    title: 'native.n32f2f8ba7185',
    icon: 'mci/flash',
    color: '#F2B544',
    value: (source) => formatIntensityPercent(source.if ?? source.if_actual),
  },
  normalizedPower: {
    title: 'native.n2fce219c7807',
    icon: 'mci/lightning-bolt',
    color: '#D66BFF',
    value: (source) => statValue(source.normalizedPower ?? source.np, ' W'),
  },
  work: {
    title: 'native.nce0c65e77369',
    icon: 'mci/fire',
    color: '#FF7A45',
    value: ({ work }) => statValue(work, ' kJ'),
  },
  wkg: {
    title: 'W/kg',
    icon: 'mci/scale-balance',
    color: '#F2B544',
    value: (source) => statValue(source.wKg ?? source.wkg, ' W/kg', 2),
  },
  variability: {
    title: 'native.ncdd281ec719d',
    icon: 'mci/chart-line',
    color: '#61BFFF',
    value: ({ vi }) => statValue(vi, '', 2),
  },
  ef: {
    title: 'native.nee4d81740c80',
    icon: 'mci/heart-pulse',
    color: '#26B979',
    value: ({ ef }) => statValue(ef, '', 2),
  },
  pwhr: {
    title: 'native.na5dec1eb63d2',
    icon: 'mci/call-split',
    color: '#FA8096',
    value: ({ pwhr }) => statValue(pwhr, '', 2),
  },
  balance: {
    title: 'native.ncdfbd44e27c1',
    icon: 'mci/shoe-print',
    color: '#62D4C5',
    value: (source) => bothLegs(source.leftBalance ?? source.left_balance),
  },
  ascent: {
    title: 'native.n21522712d919',
    icon: 'mci/elevation-rise',
    color: '#98D93F',
    value: (source) => statValue(source.elevationGainLost?.gain ?? source.total_ascent, ' m'),
  },
  descent: {
    title: 'native.n7033087581e9',
    icon: 'mci/elevation-decline',
    color: '#61BFFF',
    value: (source) => statValue(source.elevationGainLost?.lost ?? source.total_descent, ' m'),
  },
  grade: {
    title: 'native.n4c230a6b96ee',
    icon: 'mci/angle-acute',
    color: '#D66BFF',
    value: ({ grade }) => statValue(grade),
  },
  vam: {
    title: 'VAM',
    icon: 'mci/arrow-up-bold-outline',
    color: '#62D4C5',
    value: ({ vam }) => statValue(vam, ' m/h'),
  },
};
