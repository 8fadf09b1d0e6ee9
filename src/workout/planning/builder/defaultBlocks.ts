/*
 * Builds the three steps of a new workout from a small table and lays them end to end, from 0 to
 * 600, 1500 and 2100 seconds. Every call makes new objects, so one workout can be edited without
 * touching the next.
 */
import type { StructureBlock } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';

type DefaultStep = [name: TextKey, intensity: string, seconds: number, min: number, max: number];

const steps: DefaultStep[] = [
  ['display.sc3830d33272a', 'warmup', 600, 45, 60],
  ['display.s2db3c23e1874', 'active', 900, 65, 75],
  ['display.s1af127d21ef5', 'cooldown', 600, 35, 50],
];

/** What a new structure begins with. The names are data: they stay in the language of today. */
export function createDefaultWorkoutBlocks(): StructureBlock[] {
  let begin = 0;
  return steps.map(([name, intensityClass, seconds, minValue, maxValue]) => {
    const end = begin + seconds;
    // The block's length counts its passes, here one; the seconds stand on the step inside.
    const block: StructureBlock = {
      type: 'step',
      length: { value: 1, unit: 'repetition' },
      begin,
      end,
      steps: [
        {
          name: t(name),
          intensityClass,
          isRamp: false,
          length: { value: seconds, unit: 'second' },
          targets: [{ minValue, maxValue, unit: 'percent' }],
          openDuration: false,
        },
      ],
    };
    begin = end;
    return block;
  });
}
