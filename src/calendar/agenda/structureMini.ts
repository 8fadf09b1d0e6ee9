import type { StructureBlock, StructureStep } from '#/backend/types';
import { clamp } from '#/platform/clamp';
import { serverNumber } from '#/workout-model/numbers';
import { isRepetition, stepLengthSecs, stepTargetRange } from '#/workout-model/structure/steps';

/** A workout that anybody may have written is drawn as far as these reach. */
const MOST_LEVELS = 8;
const MOST_ELEMENTS = 4096;
const MOST_STEPS = 512;
const MOST_REPEATS = 100;

type Element = StructureBlock & StructureStep & { count?: unknown };

function repeats(element: Element): number {
  if (!isRepetition(element)) return 1;
  const times = serverNumber(element.length?.value ?? element.count);
  return times === null ? 1 : clamp(Math.floor(times), 1, MOST_REPEATS);
}

/** The steps one after another, as often as they are done. */
export function flattenSteps(structure: readonly StructureBlock[]): StructureStep[] {
  const steps: StructureStep[] = [];
  let visited = 0;
  const walk = (list: readonly Element[], level: number): void => {
    if (level > MOST_LEVELS) return;
    for (const element of list) {
      visited += 1;
      if (visited > MOST_ELEMENTS || steps.length >= MOST_STEPS) return;
      if (element.steps?.length) {
        for (let pass = repeats(element); pass > 0; pass -= 1) walk(element.steps, level + 1);
      } else {
        steps.push(element);
      }
    }
  };
  walk(structure, 0);
  return steps;
}

/** The units of the drawing. */
export const MINI_SIZE = { width: 160, height: 22 };
const LOWEST_BAR = 2;
const NARROWEST_BAR = 0.05;

interface MiniBar {
  x: number;
  width: number;
  height: number;
}

function drawBars(structure: readonly StructureBlock[]): MiniBar[] {
  const steps = flattenSteps(structure).map((step) => ({
    seconds: stepLengthSecs(step.length),
    range: stepTargetRange(step),
  }));
  const total = steps.reduce((sum, { seconds }) => sum + seconds, 0);
  if (!(total > 0)) return [];
  const highest = steps.reduce((most, { range }) => Math.max(most, range.min, range.max), 100);
  const bars: MiniBar[] = [];
  let x = 0;
  for (const { seconds, range } of steps) {
    if (!seconds) continue;
    const share = (seconds / total) * MINI_SIZE.width;
    const gap = Math.min(0.8, share * 0.15);
    bars.push({
      x,
      width: Math.max(share - gap, NARROWEST_BAR),
      height: Math.max(((range.min + range.max) / 2 / highest) * MINI_SIZE.height, LOWEST_BAR),
    });
    x += share;
  }
  return bars;
}

const known = new WeakMap<object, MiniBar[]>();

/** One bar for each step: as wide as it is long, as high as it is hard. */
export function miniBars(structure: readonly StructureBlock[]): MiniBar[] {
  const bars = known.get(structure) ?? drawBars(structure);
  known.set(structure, bars);
  return bars;
}

/** The bars as one path, on the lower edge of the drawing and with slightly round corners. */
export function miniPath(bars: readonly MiniBar[]): string {
  const round = (value: number) => Math.round(value * 1000) / 1000;
  return bars
    .map(({ x, width, height }) => {
      const r = round(Math.min(1, width / 2));
      const [across, up] = [round(width - 2 * r), round(height - 2 * r)];
      const corner = (dx: number, dy: number) => `a${r} ${r} 0 0 1 ${dx} ${dy}`;
      const start = `M${round(x)} ${round(MINI_SIZE.height - height + r)}`;
      return `${start}${corner(r, -r)}h${across}${corner(r, r)}v${up}${corner(-r, r)}h${-across}${corner(-r, -r)}Z`;
    })
    .join('');
}
