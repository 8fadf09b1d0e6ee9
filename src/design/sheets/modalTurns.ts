import { createContext, useContext, useLayoutEffect, useState } from 'react';
import { noteLeavingModal, standOnEachOther, waitsForSystemView } from '#/platform/systemViews';

/** A modal that is removed with its screen doesn't say when it has left; by then it has. */
const LEFT_AFTER_MS = 700;

type Turn = () => void;

/** Where one modal stands after the other: on the screen, or on top of another modal. */
function createModalPlace() {
  const waiting = new Map<Turn, { stays: boolean }>();
  let holder: Turn | undefined;
  /** While the holder leaves: ends the wait for it. */
  let stopWaiting: (() => void) | undefined;

  function next(): void {
    stopWaiting?.();
    stopWaiting = undefined;
    holder = undefined;
    for (const [turn, { stays }] of waiting) {
      if (waitsForSystemView(stays, look)) continue;
      waiting.delete(turn);
      if (stays) holder = turn;
      turn();
      if (holder) return;
    }
  }
  function look(): void {
    if (!holder) next();
  }
  function join(turn: Turn, stays: boolean): void {
    waiting.set(turn, { stays });
    look();
  }
  return {
    /** Calls back as soon as nothing else stands here. */
    take: (turn: Turn) => join(turn, true),
    /** The modal of this turn closes, or isn't wanted any more. */
    give(turn: Turn): void {
      if (waiting.delete(turn) || turn !== holder || stopWaiting) return;
      const noteLeft = noteLeavingModal();
      const timer = setTimeout(next, LEFT_AFTER_MS);
      stopWaiting = () => {
        clearTimeout(timer);
        noteLeft();
      };
    },
    /** The modal that closed has left the screen. */
    left(): void {
      if (stopWaiting) next();
    },
    /** Calls back between two modals. */
    pass: (go: () => void) => join(go, false),
  };
}

/** The place that the modals below share. */
export const ModalPlace = createContext(createModalPlace());

/** Whether the screen around this is the one in front. */
export const ScreenInFront = createContext(true);

/**
 * Tells when a modal that is wanted may stand there. iPhones drop one that is to open while another one
 * stands or leaves, keep one that is to close together with what stands on top of it, and open none of a
 * screen that isn't in front: it takes no turn there.
 */
export function useModalTurn(wanted: boolean, leaving: boolean) {
  const place = useContext(ModalPlace);
  const inFront = useContext(ScreenInFront);
  const [onTop] = useState(createModalPlace);
  const [shown, setShown] = useState(false);
  const stands = wanted && (inFront || shown);
  useLayoutEffect(() => {
    if (!stands || !standOnEachOther()) return undefined;
    const show = () => setShown(true);
    place.take(show);
    return () =>
      onTop.pass(() => {
        setShown(false);
        place.give(show);
      });
  }, [stands, place, onTop]);
  // It slides away before it closes.
  const slides = shown && leaving;
  useLayoutEffect(() => (slides ? noteLeavingModal() : undefined), [slides]);
  return { shown: standOnEachOther() ? shown : wanted, left: place.left, onTop };
}
