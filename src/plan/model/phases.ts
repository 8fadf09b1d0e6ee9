import type { AtpPhaseKey } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';

/** The phases stand in the order of the season. A plan may have some that the app doesn't know. */
export type PhaseWeekCounts = Record<AtpPhaseKey, number>;

/** The load of each week of a phase, in their order. */
export type PhaseWeeklyTss = Record<AtpPhaseKey, readonly number[]>;

export interface AtpPhaseDef {
  key: AtpPhaseKey;
  label: string;
  color: string;
}

const phase = (key: AtpPhaseKey, color: string): AtpPhaseDef => ({
  key,
  get label() {
    return t(`annualPlan.phases.${key}`);
  },
  color,
});

export const ATP_PHASES: readonly AtpPhaseDef[] = [
  phase('base', '#4A7BE5'),
  phase('b1', '#1FAE63'),
  phase('b2', '#EA580C'),
  phase('peak', '#DC2626'),
  phase('taper', '#64748B'),
];

/** The phase of a key that the server sent; one that the app doesn't know shows its own text. */
export const phaseOf = <Key extends string>(key: Key) => ({
  label: key as string,
  color: '#64748B',
  ...ATP_PHASES.find((each) => each.key === key),
  key,
});

export const phaseKeys = (phases: Partial<Record<AtpPhaseKey, unknown>>): AtpPhaseKey[] =>
  Object.keys(phases) as AtpPhaseKey[];

/** A value for each phase, in their order. */
export const ofEachPhase = <Value>(
  phases: readonly AtpPhaseKey[],
  value: (key: AtpPhaseKey) => Value,
): Record<AtpPhaseKey, Value> =>
  Object.fromEntries(phases.map((key) => [key, value(key)])) as Record<AtpPhaseKey, Value>;

export interface TrainingModel {
  key: 'traditional' | 'polarized' | 'pyramidal' | 'reverse';
  label: string;
  emoji: string;
}

const model = (key: TrainingModel['key'], labelKey: TextKey, emoji: string): TrainingModel => ({
  key,
  get label() {
    return t(labelKey);
  },
  emoji,
});

export const TRAINING_MODELS: readonly TrainingModel[] = [
  model('traditional', 'display.s0e8e415f17f5', '🏆'),
  model('reverse', 'display.s8a349caf6c1b', '🔄'),
  model('polarized', 'display.s66108165dcac', '⚡'),
  model('pyramidal', 'display.s5c0fcfb1fbeb', '📐'),
];

export const DEFAULT_PHASE_COUNTS: Readonly<PhaseWeekCounts> = {
  base: 16,
  b1: 8,
  b2: 4,
  peak: 4,
  taper: 2,
};

/** Every fourth week of the first three phases is a lighter one. */
export const DEFAULT_PHASE_WEEKS: Readonly<PhaseWeeklyTss> = {
  base: [450, 490, 530, 340, 510, 550, 590, 370, 560, 600, 640, 400, 610, 650, 690, 430],
  b1: [660, 710, 760, 480, 730, 780, 830, 520],
  b2: [810, 860, 910, 580],
  peak: [880, 900, 860, 800],
  taper: [620, 380],
};

/** What the race that a plan builds towards has as `atp_priority`; B and C races have 2 and 3. */
export const ATP_PRIORITY_A = 1;

/** Keys of the titles of the wizard's steps. */
export const WIZARD_STEP_TITLES = [
  'annualPlan.wizard.steps.initialInfo',
  'annualPlan.wizard.steps.races',
  'annualPlan.wizard.steps.ctlTarget',
  'annualPlan.wizard.steps.trainingModel',
  'annualPlan.wizard.steps.tssReview',
  'annualPlan.wizard.steps.confirmBuild',
] as const;

export const TOTAL_WIZARD_STEPS = WIZARD_STEP_TITLES.length;
