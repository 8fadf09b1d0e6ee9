/*
 * Turns a planned structure into a flat row of bars. The blocks are first unrolled into one entry
 * per step and pass; then each entry gets its width from its length and its height from its
 * target, relative to the hardest entry. Intensities and entries are matched by index, so both
 * must keep the same order.
 */
import type { StructureBlock, StructureStep } from '#/backend/types';
import { positiveNumber } from '../numbers';
import { targetToIntensityPercent } from '../targets/storedTargets';
import { blockPasses, MOST_SEGMENTS, stepLength } from './steps';
import { stepZoneColor } from './zoneColors';

export interface StructureBarOptions {
  /** Seconds; stands in for steps without a length. */
  totalDuration?: number | null;
  /** "count" gives all bars the same width. */
  layoutMode?: 'duration' | 'count';
  primaryIntensityMetric?: string | null;
  /**
   * The thresholds serve both the height of a bar and its zone colour.
   */
  ftpValue?: number;
  ltHrValue?: number;
  /** Replaces the colours of the zones. */
  stepColors?: { active: string; muted: string };
}

/** One step as it is done. */
interface StructureBar {
  key: string;
  /**
   * Block and step are positions in the stored structure, the same in each pass of a repetition.
   */
  blockIndex: number;
  stepIndex: number;
  label: string;
  /** Its share of the row's width. */
  weight: number;
  /** Its share of the tallest bar; 0 without a target. */
  height: number;
  color: string;
}

interface Entry {
  step: StructureStep;
  blockIndex: number;
  stepIndex: number;
  /**
   * Counts from 0 and keeps the keys of repeated steps apart.
   */
  pass: number;
}

function stepsAsDone(structure: readonly StructureBlock[]): Entry[] {
  const entries: Entry[] = [];
  structure.forEach((block, blockIndex) => {
    const steps = block.steps ?? [];
    const passes = steps.length > 0 ? blockPasses(block) : 0;
    // The cap is tested before a pass, not within it, so a pass that has begun is added whole and
    // the list can end somewhat above the cap.
    for (let pass = 0; pass < passes && entries.length < MOST_SEGMENTS; pass++)
      steps.forEach((step, stepIndex) => {
        entries.push({ step, blockIndex, stepIndex, pass });
      });
  });
  return entries;
}

function totalLength(structure: readonly StructureBlock[]): number {
  return structure.reduce((total, block) => {
    // A block without steps counts with its own length here, although it gets no bar.
    const parts = block.steps?.length ? block.steps : [block];
    return total + blockPasses(block) * parts.reduce((sum, part) => sum + stepLength(part), 0);
  }, 0);
}

const isActive = (step: StructureStep): boolean =>
  /^(?:active|interval)$/i.test(step.intensityClass ?? '');

/** The planned structure as bars, one for each step that is done. */
export function structureBars(
  structure: readonly StructureBlock[],
  options: StructureBarOptions = {},
): StructureBar[] {
  const { stepColors, layoutMode = 'duration', primaryIntensityMetric } = options;
  const thresholds = { ftp: options.ftpValue, ltHr: options.ltHrValue };
  const entries = stepsAsDone(structure);
  const intensities = entries.map(({ step }) =>
    targetToIntensityPercent(step.targets?.[0], primaryIntensityMetric, thresholds),
  );
  // At least 1, so that a structure without targets divides by 1 and gets heights of 0.
  const peak = Math.max(1, ...intensities);
  // Matters only for steps without a length, which each get the total divided by the number of
  // entries: 3600 over 8 entries is 450. The final 1 keeps their weights above 0 when no length is
  // known.
  const total = positiveNumber(options.totalDuration) ?? (totalLength(structure) || 1);
  return entries.map(({ step, blockIndex, stepIndex, pass }, index) => ({
    key: `structure-${blockIndex}-${pass}-${stepIndex}`,
    blockIndex,
    stepIndex,
    label: step.name || String(stepIndex + 1),
    weight:
      layoutMode === 'count' ? 1 : (positiveNumber(step.length?.value) ?? total / entries.length),
    height: (intensities[index] ?? 0) / peak,
    color: stepColors
      ? stepColors[isActive(step) ? 'active' : 'muted']
      : stepZoneColor(step, { ...thresholds, primaryIntensityMetric }),
  }));
}
