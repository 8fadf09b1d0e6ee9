import type { StructureBlock, StructureStep } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { serverNumber } from '#/workout-model/numbers';
import { isRepetition } from '#/workout-model/structure/steps';
import { stepZoneColor } from '#/workout-model/structure/zoneColors';

interface PaletteEntry {
  id: string;
  readonly title: string;
  blocks: readonly StructureBlock[];
}

type PaletteStep = [name: string, seconds: number, min: number, max: number, intensity: string];

/** The names are data, which watches show as well: they are the same in every language. */
const stepOf = ([name, value, minValue, maxValue, intensityClass]: PaletteStep): StructureStep => ({
  name,
  length: { value, unit: 'second' },
  targets: [{ minValue, maxValue, unit: 'percent' }],
  intensityClass,
  openDuration: false,
});

const single = (step: PaletteStep): StructureBlock => ({
  type: 'step',
  length: { value: 1, unit: 'repetition' },
  steps: [stepOf(step)],
});

const repeated = (value: number, ...steps: PaletteStep[]): StructureBlock => ({
  type: 'repetition',
  length: { value, unit: 'repetition' },
  steps: steps.map((step) => ({ ...stepOf(step), type: 'step' })),
});

const entry = (id: string, key: TextKey, block: StructureBlock): PaletteEntry => ({
  id,
  get title() {
    return t(key);
  },
  blocks: [block],
});

/** Steps of five minutes, each of them ten percent wide from its lower bound on. */
const ramp = (id: string, title: string, bounds: readonly number[]): PaletteEntry => ({
  id,
  title,
  blocks: [
    repeated(
      1,
      ...bounds.map((min, at): PaletteStep => [`${title} ${at + 1}`, 300, min, min + 10, 'active']),
    ),
  ],
});

/** Blocks that are added with one press; the titles follow the language. */
export const PALETTE_BLOCKS: readonly PaletteEntry[] = [
  entry('warmup', 'display.sc3830d33272a', single(['Warm Up', 600, 40, 50, 'warmup'])),
  entry('active', 'display.s2db3c23e1874', single(['Active', 900, 70, 80, 'active'])),
  entry(
    'interval',
    'display.safd09ad648e1',
    repeated(5, ['Hard', 180, 85, 100, 'interval'], ['Rest', 120, 40, 55, 'rest']),
  ),
  entry('recovery', 'display.s39220ca2599c', single(['Recovery', 600, 40, 55, 'recovery'])),
  entry('cooldown', 'display.s1af127d21ef5', single(['Cool Down', 600, 40, 50, 'cooldown'])),
  ramp('rampup', 'Ramp Up', [55, 65, 75]),
  ramp('rampdown', 'Ramp Down', [75, 65, 55]),
];

interface PillBars {
  /** Heights in percent of the strip. */
  bars: { value: number; color: string }[];
  /** Of a repetition. */
  count?: number;
}

const REPEATED_BARS = 6;

/** The picture of what a pill adds: one bar, or a repetition begun until there are six. */
export function buildPillBars([block]: readonly StructureBlock[]): PillBars {
  if (!block) return { bars: [] };
  const barOf = (step: StructureStep) => ({
    value: serverNumber(step.targets?.[0]?.maxValue) ?? 60,
    color: stepZoneColor(step),
  });
  const steps = block.steps ?? [];
  if (!isRepetition(block)) return { bars: [barOf(steps[0] ?? block)] };
  const bars = steps.map(barOf);
  return {
    count: serverNumber(block.length?.value) ?? 1,
    bars: Array.from({ length: REPEATED_BARS }, (_, at) => bars[at % bars.length]).filter(
      (bar) => bar !== undefined,
    ),
  };
}
