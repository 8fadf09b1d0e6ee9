import { type PointerEvent, useContext, useLayoutEffect, useRef, useState } from 'react';
import { isTap } from '#/design/motion/finger';
import { ChartTurned, type Direction, pointerDirection } from './direction';

/** What browsers hand to the handlers of a view. */
export type ChartPointerEvent = PointerEvent<Element>;

interface Scrub {
  /** At once where a pointer comes down and lifts, else when there is time for it. */
  select: (event: ChartPointerEvent, immediate?: boolean) => void;
  finish: () => void;
  tap?: (event: ChartPointerEvent) => void;
  /** Whether the chart follows the finger wherever it goes. */
  isHeld?: () => boolean;
}

interface Contact {
  x: number;
  y: number;
  pointer: number;
}

/** Follows a mouse, and a finger that moves along the chart; what goes across it scrolls the page. */
export function useChartPointerScrub(
  select: Scrub['select'],
  finish: Scrub['finish'],
  tap?: Scrub['tap'],
  isHeld?: Scrub['isHeld'],
) {
  const turned = useContext(ChartTurned);
  const latest = useRef({ select, finish, tap, isHeld, turned });
  useLayoutEffect(() => {
    latest.current = { select, finish, tap, isHeld, turned };
  });
  const [handlers] = useState(() => {
    let contact: Contact | undefined;
    let direction: Direction = 'pending';
    const reset = () => {
      contact = undefined;
      direction = 'pending';
    };
    const end = () => {
      latest.current.finish();
      reset();
    };
    const travel = (from: Contact, { clientX, clientY }: ChartPointerEvent) =>
      latest.current.turned
        ? ([clientY - from.y, from.x - clientX] as const)
        : ([clientX - from.x, clientY - from.y] as const);
    const own = (event: ChartPointerEvent) =>
      contact?.pointer === event.pointerId ? contact : undefined;

    return {
      onPointerDown(event: ChartPointerEvent) {
        reset();
        if (!event.isPrimary) return;
        contact = { x: event.clientX, y: event.clientY, pointer: event.pointerId };
        latest.current.select(event);
      },
      onPointerMove(event: ChartPointerEvent) {
        if (event.pointerType === 'mouse') {
          latest.current.select(event, false);
          return;
        }
        const from = own(event);
        if (!from) return;
        if (direction === 'pending') {
          const held = latest.current.isHeld?.();
          direction = held ? 'horizontal' : pointerDirection(...travel(from, event));
          if (direction === 'horizontal') event.currentTarget.setPointerCapture?.(event.pointerId);
        }
        if (direction === 'horizontal') latest.current.select(event, false);
      },
      onPointerUp(event: ChartPointerEvent) {
        const from = own(event);
        if (!from) return;
        if (direction !== 'vertical') latest.current.select(event);
        if (direction === 'pending' && isTap(...travel(from, event))) latest.current.tap?.(event);
        if (direction === 'horizontal') {
          event.currentTarget.releasePointerCapture?.(event.pointerId);
        }
        end();
      },
      onPointerCancel: end,
      onPointerLeave(event: ChartPointerEvent) {
        if (event.pointerType === 'mouse') latest.current.finish();
      },
    };
  });
  return handlers;
}
