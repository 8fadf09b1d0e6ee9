/*
 * Turns a workout's structure into a flat list of timed segments. Offsets from the server win: as
 * soon as one block has a usable pair, the whole list is built from the raw blocks. Otherwise the
 * structure goes through the builder steps, is flattened and laid end to end. Either list is then
 * scaled as a whole to the planned duration.
 */
import type { StructureBlock, StructureStep, WorkoutStructure } from '#/backend/types';
import { positiveNumber, serverNumber } from '../numbers';
import type { IntensityThresholds } from '../targets/metrics';
import {
  apiStructureToBuilderSteps,
  builderStep,
  flattenBuilderSteps,
  type SimpleBuilderStep,
} from './builderSteps';
import { blockPasses, MOST_SEGMENTS, passSeconds, type StepContext, stepLengthSecs } from './steps';
import type { WorkoutZone } from './zoneColors';

/** One step as it is done, placed on the workout's time in seconds. */
export interface StructureSegment {
  index: number;
  name: string;
  startSec: number;
  endSec: number;
  durationSec: number;
  minPct: number;
  maxPct: number;
  zone: WorkoutZone;
  isRamp: boolean;
  /** A ramp goes from the higher value to the lower one. */
  falls: boolean;
}

const segmentOf = (
  step: SimpleBuilderStep,
  index: number,
  startSec: number,
  durationSec: number,
): StructureSegment => ({
  index,
  name: step.name,
  startSec,
  endSec: startSec + durationSec,
  durationSec,
  minPct: step.min,
  maxPct: step.max,
  zone: step.zone,
  isRamp: step.isRamp,
  falls: step.falls,
});

/** Where the server placed the block, in seconds from the start of the workout. */
function blockOffsets(block: StructureBlock): { begin: number; span: number } | null {
  // A null begin means the start of the workout. The end must lie after the begin, so a block with
  // zero or negative span counts as not placed.
  const begin = block.begin === null ? 0 : serverNumber(block.begin);
  const end = serverNumber(block.end);
  return begin !== null && end !== null && end > begin ? { begin, span: end - begin } : null;
}

/** Lays the blocks where the server placed them; empty when it placed none. */
function timelineFromOffsets(
  blocks: readonly StructureBlock[],
  context: StepContext,
): StructureSegment[] {
  const segments: StructureSegment[] = [];
  // Stays false until some block has offsets; then the list is dropped at the end, which sends the
  // caller to the end-to-end layout.
  let placed = false;
  const add = (step: StructureStep, start: number, duration: number) => {
    segments.push(segmentOf(builderStep(step, 0, context), segments.length, start, duration));
    return start + duration;
  };

  for (const block of blocks) {
    const offsets = blockOffsets(block);
    const steps = block.steps ?? [];
    if (steps.length === 0) {
      // A block without inner steps is a step itself and fills its whole span.
      if (offsets) add(block, offsets.begin, offsets.span);
      placed ||= offsets !== null;
      continue;
    }
    const passes = blockPasses(block);
    const passLength = passSeconds(block);
    // Stretches the steps so that all passes fill the span: 600 s for 4 passes of 100 s give 1.5,
    // and a 60 s step lasts 90 s. Passes without length keep 1, which avoids dividing by zero.
    const scale = offsets && passLength > 0 ? offsets.span / (passLength * passes) : 1;
    // The limit is checked before a pass and not within it, so the last pass is complete and the
    // list may end slightly above the limit.
    for (let pass = 0; pass < passes && segments.length < MOST_SEGMENTS; pass++) {
      // With offsets, each pass starts at its own share of the span, so rounding errors don't add
      // up over many passes. Without them, it joins the end of the latest segment, or 0 when there
      // is none.
      let start = offsets
        ? offsets.begin + (pass * offsets.span) / passes
        : (segments.at(-1)?.endSec ?? 0);
      for (const step of steps) start = add(step, start, stepLengthSecs(step.length) * scale);
      placed ||= offsets !== null;
    }
  }
  return placed ? segments : [];
}

function timelineEndToEnd(structure: WorkoutStructure, context: StepContext): StructureSegment[] {
  let end = 0;
  return flattenBuilderSteps(apiStructureToBuilderSteps(structure, context)).map((step, index) => {
    const segment = segmentOf(step, index, end, step.duration);
    end = segment.endSec;
    return segment;
  });
}

/**
 * The planned workout as segments in seconds, stretched to the planned duration if there is one.
 * Targets in watts or beats need the athlete's thresholds to become percentages.
 */
export function buildStructureTimeline(
  structure: WorkoutStructure | null | undefined,
  plannedSeconds?: number | null,
  thresholds: IntensityThresholds = {},
): StructureSegment[] {
  if (!structure) return [];
  const context = { ...thresholds, primaryIntensityMetric: structure.primaryIntensityMetric };
  const placed = timelineFromOffsets(structure.structure, context);
  const segments = placed.length > 0 ? placed : timelineEndToEnd(structure, context);
  return normalizeStructureToPlannedDuration(segments, plannedSeconds ?? 0);
}

export function normalizeStructureToPlannedDuration(
  segments: StructureSegment[],
  plannedSeconds: number,
): StructureSegment[] {
  const planned = positiveNumber(plannedSeconds);
  const end = positiveNumber(segments.at(-1)?.endSec);
  // The last segment's end counts as the workout's length. An empty list or a missing plan leaves
  // the segments alone, and so does a difference below 0.5 %: 3590 s stay as they are for a plan
  // of 3600 s.
  if (planned === null || end === null || Math.abs(planned / end - 1) < 0.005) return segments;
  const ratio = planned / end;
  return segments.map((segment) => ({
    ...segment,
    startSec: segment.startSec * ratio,
    endSec: segment.endSec * ratio,
    durationSec: segment.durationSec * ratio,
  }));
}
