import { useRef } from 'react';
import type { Range } from '#/design/kit/plot';
import { clamp } from '#/platform/clamp';
import { useCardChoice } from '../card/cardChoices';
import type { Pinch } from '../touch/pinch';
import { DAY_MS } from './days';

/**
 * The part of the whole range that is seen after fingers drew apart by `scale`: what was at the share
 * `from` of the window before is then at the share `to`. Never less than the shortest span.
 */
export function zoomRange(
  [start, end]: Range,
  [first, last]: Range,
  scale: number,
  from = 0.5,
  to = from,
  shortest = DAY_MS,
): Range {
  const before = end - start;
  const span = clamp(before / Math.max(0.01, scale), shortest, last - first);
  const begin = clamp(start + from * before - to * span, first, last - span);
  return [begin, begin + span];
}

interface TimeWindowOptions {
  whole: Range;
  /** The sides of the plot. */
  left: number;
  right: number;
  shortest?: number;
  /** Where a card has several. */
  name?: string;
}

interface Window {
  first: number;
  last: number;
  seen: Range;
}

/** What is seen of a chart's time, moved by two fingers; `pan` lets one finger do so as well. */
export function useTimeWindow({
  whole,
  left,
  right,
  shortest,
  name = 'window',
}: TimeWindowOptions) {
  const [first, last] = whole;
  const [chosen, choose] = useCardChoice<Window | undefined>(name, undefined);
  // Another range was chosen: the window into the one before means nothing in it.
  const zoomed = chosen?.first === first && chosen.last === last;
  const seen = zoomed ? chosen.seen : whole;
  const held = useRef(seen);

  const share = (x: number) => clamp((x - left) / Math.max(1, right - left), 0, 1);
  const show = (range: Range) => {
    const all = range[0] <= first && range[1] >= last;
    choose(all ? undefined : { first, last, seen: range });
  };
  return {
    start: seen[0],
    end: seen[1],
    zoomed,
    /** How many times larger than the whole range. */
    zoom: (last - first) / Math.max(1, seen[1] - seen[0]),
    reset: () => choose(undefined),
    /** Goes to a part of the whole. */
    show: (range: Range) => show(zoomRange(range, whole, 1, 0.5, 0.5, shortest)),
    /** Where the next pinch or pan begins. */
    hold() {
      held.current = seen;
    },
    pinch({ scale, from, to }: Pinch) {
      show(zoomRange(held.current, whole, scale, share(from), share(to), shortest));
    },
    /** By so many points to the right since the finger came down. */
    pan(travel: number) {
      const to = travel / Math.max(1, right - left);
      show(zoomRange(held.current, whole, 1, 0, to, shortest));
    },
  };
}
