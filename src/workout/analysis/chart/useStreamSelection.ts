import { useEffect, useRef, useState } from 'react';
import type { ChartPlace } from '#/charts/render/touch/ChartTouch';
import {
  type ChartRangeTranslation,
  chartRangeTranslation,
  chartSampleIndex,
  chartSelectionTarget,
  translateChartRange,
} from '#/charts/render/touch/rangeSelection';
import { clamp } from '#/platform/clamp';
import { tick } from '#/platform/haptics';
import type { Stream } from '#/workout-model/streams/points';
import type { StreamSelection } from '../selection';
import { type StreamPlot, timeOfX, xOfTime } from './linePaths';

/** What a finger carries: one end of a stretch, or all of it. */
type Grip =
  | { anchor: number /** From the finger to the end that it moves. */; beside: number }
  | { translation: ChartRangeTranslation; moved: boolean };

/** How far up or down, and how far sideways, a finger goes until a stretch is let go or carried. */
const LET_GO = 8;
const CARRY = 4;

interface StreamSelectionOptions {
  points: Stream;
  plot: StreamPlot;
  selection: StreamSelection | null;
  onChange?: (range: StreamSelection) => void;
  /** The sample under the finger. */
  onInspect: (index: number) => void;
}

const ordered = ({ start, end }: StreamSelection): StreamSelection =>
  start <= end ? { start, end } : { start: end, end: start };

/**
 * Chooses a stretch by hand: a finger that has rested draws a new one, or carries the one that it
 * rests on; a drag that begins on a handle moves that end. Everything else only inspects.
 */
export function useStreamSelection({
  points,
  plot,
  selection,
  onChange,
  onInspect,
}: StreamSelectionOptions) {
  const [pending, setPending] = useState<StreamSelection>();
  const [cursor, setCursor] = useState<'grab' | 'grabbing'>();
  const grip = useRef<Grip>(undefined);
  const touch = useRef<{ x: number; y: number; target?: 'start' | 'end' | 'move' }>(undefined);
  const latest = useRef<StreamSelection>(undefined);

  const timeAt = (x: number) => timeOfX(plot, clamp(x, plot.left, plot.right));
  const indexAt = (x: number) => chartSampleIndex(points, timeAt(x), true);
  const xAt = (index: number) => xOfTime(plot, points[index]?.timeSeconds ?? 0);
  const range = selection && ordered(selection);

  const show = (next: StreamSelection | undefined) => {
    latest.current = next;
    setPending(next);
  };
  const letGo = () => {
    grip.current = undefined;
    setCursor(undefined);
    show(undefined);
  };
  const take = (taken: Grip, first: StreamSelection) => {
    grip.current = taken;
    setCursor('translation' in taken ? 'grabbing' : undefined);
    show(first);
    tick();
  };
  const takeEnd = (end: 'start' | 'end', x: number) => {
    if (!range) return;
    const anchor = end === 'start' ? range.end : range.start;
    take({ anchor, beside: xAt(range[end]) - x }, range);
  };

  /** What a finger would grab there. */
  const targetAt = (x: number, y: number) =>
    range && range.start !== range.end
      ? chartSelectionTarget(x, y, xAt(range.start), xAt(range.end), (plot.top + plot.bottom) / 2)
      : undefined;

  // Whoever clears a selection also ends what is being made of it.
  const cleared = selection === null;
  // biome-ignore lint/correctness/useExhaustiveDependencies: only at the moment when it is cleared
  useEffect(() => {
    if (cleared) letGo();
  }, [cleared]);

  return {
    /** The stretch that is being drawn or moved. */
    pending,
    /** For a mouse. */
    cursor,
    begin() {
      touch.current = undefined;
    },
    select({ x, y, by }: ChartPlace) {
      if (by === 'press' && !touch.current) touch.current = { x, y, target: targetAt(x, y) };
      if (by === 'hover') setCursor(targetAt(x, y) === 'move' ? 'grab' : undefined);
      const { target, ...start } = touch.current ?? { x, y };
      if (by === 'drag' && !grip.current && (target === 'start' || target === 'end')) {
        takeEnd(target, start.x);
      }
      const held = grip.current;
      if (!held) {
        onInspect(indexAt(x));
        return;
      }
      if ('anchor' in held) {
        const index = indexAt(x + held.beside);
        show({ start: held.anchor, end: index });
        onInspect(index);
        return;
      }
      const [across, along] = [Math.abs(x - start.x), Math.abs(y - start.y)];
      if (!held.moved && along > across && along > LET_GO) {
        letGo();
        return;
      }
      if (across >= CARRY) held.moved = true;
      if (held.moved) show(translateChartRange(held.translation, timeAt(x)));
      onInspect(indexAt(x));
    },
    hold(x: number) {
      const target = touch.current?.target;
      if (target === 'start' || target === 'end') takeEnd(target, x);
      else if (target === 'move' && range) {
        const translation = chartRangeTranslation(points, range, timeAt(x));
        if (translation) take({ translation, moved: false }, range);
      } else {
        const anchor = indexAt(x);
        take({ anchor, beside: 0 }, { start: anchor, end: anchor });
      }
    },
    end(lifted: boolean) {
      const chosen = latest.current && ordered(latest.current);
      if (grip.current) letGo();
      if (!lifted || !chosen || chosen.start === chosen.end) return;
      if (chosen.start !== range?.start || chosen.end !== range.end) onChange?.(chosen);
    },
  };
}
