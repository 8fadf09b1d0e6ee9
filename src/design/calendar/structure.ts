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
const MOST_VISITS = 4096;

type Fields = Record<string, unknown>;

const fieldsOf = (value: unknown): Fields =>
  typeof value === 'object' && value !== null ? (value as Fields) : {};
const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

function positive(value: unknown): number | undefined {
  const number = Number(value);
  return Number.isFinite(number) && number > 0 ? number : undefined;
}

function repeats(block: Fields): number {
  if (block.type !== 'repetition') return 1;
  const times = Number(fieldsOf(block.length).value);
  return Number.isFinite(times) ? clamp(Math.floor(times), 1, MOST_SEGMENTS) : 1;
}

function segmentOf(step: Fields, colors: StructureColors): StructureBarSegment {
  const most = positive(fieldsOf(listOf(step.targets)[0]).maxValue) ?? 50;
  const kind = step.intensityClass;
  return {
    ratio: positive(fieldsOf(step.length).value) ?? 1,
    height: clamp(Math.round((most * 9) / 100), 2, 9),
    color: kind === 'warmUp' || kind === 'rest' ? colors[kind] : colors.intensity,
  };
}

/**
 * The steps of the first workout, repetitions written out. What the server sends is taken as far
 * as it makes sense, and no further than a bar can show.
 */
export function parseWorkoutStructure(
  workouts: readonly unknown[] | null | undefined,
  colors: StructureColors = XeltoStructureColors,
): StructureBarSegment[] {
  const segments: StructureBarSegment[] = [];
  let visits = 0;
  const full = () => ++visits > MOST_VISITS || segments.length >= MOST_SEGMENTS;
  for (const item of listOf(fieldsOf(fieldsOf(listOf(workouts)[0]).structure).structure)) {
    if (full()) return segments;
    const block = fieldsOf(item);
    const steps = listOf(block.steps);
    for (let run = steps.length ? repeats(block) : 0; run > 0; run -= 1) {
      for (const step of steps) {
        if (full()) return segments;
        if (typeof step === 'object' && step !== null) {
          segments.push(segmentOf(step as Fields, colors));
        }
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
