import type { StructureBlock, StructureStep, WorkoutRecord } from '#/backend/types';
import { clamp } from '#/platform/clamp';
import { xeltoColors } from '../theme/tokens';

/** One step of a planned workout as its preview shows it. */
export interface StructureBarSegment {
  /** Its share of the width, against the sum of all. */
  ratio: number;
  /** From 2 to 9 points. */
  height: number;
  color: string;
}

export const XeltoStructureColors = {
  warmUp: xeltoColors.pink[400],
  rest: 'rgba(234,71,130,0.2)',
  intensity: xeltoColors.pink[600],
} as const;

type StructureColors = Record<keyof typeof XeltoStructureColors, string>;

const MOST_SEGMENTS = 512;

function positive(value: unknown): number | undefined {
  const number = Number(value);
  return Number.isFinite(number) && number > 0 ? number : undefined;
}

function repeats(block: StructureBlock): number {
  if (block.type !== 'repetition') return 1;
  const times = Number(block.length?.value);
  return Number.isFinite(times) ? clamp(Math.floor(times), 1, MOST_SEGMENTS) : 1;
}

function segmentOf(step: StructureStep, colors: StructureColors): StructureBarSegment {
  const most = positive(step.targets?.[0]?.maxValue) ?? 50;
  const kind = step.intensityClass;
  return {
    ratio: positive(step.length?.value) ?? 1,
    height: clamp(Math.round((most * 9) / 100), 2, 9),
    color: kind === 'warmUp' || kind === 'rest' ? colors[kind] : colors.intensity,
  };
}

/** The steps of the first workout, repetitions written out, as many as a bar can show. */
export function parseWorkoutStructure(
  workouts: readonly Pick<WorkoutRecord, 'structure'>[] | null | undefined,
  colors: StructureColors = XeltoStructureColors,
): StructureBarSegment[] {
  const segments: StructureBarSegment[] = [];
  for (const block of workouts?.[0]?.structure?.structure ?? []) {
    for (let run = repeats(block); run > 0; run -= 1) {
      for (const step of block.steps ?? []) {
        if (segments.length >= MOST_SEGMENTS) return segments;
        segments.push(segmentOf(step, colors));
      }
    }
  }
  return segments;
}

/** On dark and coloured backgrounds the bars have light colours of their own. */
const lightColors: Record<string, string> = {
  [XeltoStructureColors.warmUp]: '#45C294',
  [XeltoStructureColors.rest]: '#8DD8FF',
};

export const lightCounterpart = (color: string): string => lightColors[color] ?? '#FFC04D';

export const BAR_HEIGHT = 9;

/** The bars side by side on the bottom edge, as one path for each colour. */
export function structurePaths(
  segments: readonly StructureBarSegment[],
  width: number,
  gap: number,
): Map<string, string> {
  let total = 0;
  for (const { ratio } of segments) total += ratio;
  // Many steps leave no room for gaps.
  const space = Math.min(gap, width / (4 * segments.length));
  const free = width - space * (segments.length - 1);
  const paths = new Map<string, string>();
  let left = 0;
  for (const { ratio, height, color } of segments) {
    const right = left + (ratio / (total || 1)) * free;
    const corner = Math.min(1, (right - left) / 2);
    const top = BAR_HEIGHT - height;
    const [start, in1, in2, end] = [left, left + corner, right - corner, right].map(short);
    const shoulder = short(top + corner);
    const bar =
      `M${start} ${BAR_HEIGHT}V${shoulder}Q${start} ${top} ${in1} ${top}` +
      `H${in2}Q${end} ${top} ${end} ${shoulder}V${BAR_HEIGHT}Z`;
    paths.set(color, (paths.get(color) ?? '') + bar);
    left = right + space;
  }
  return paths;
}

const short = (value: number): number => Math.round(value * 100) / 100;
