import { createContext, useContext, useLayoutEffect, useRef, useState } from 'react';
import { noteMovingModal, standOnEachOther, waitsForSystemView } from '#/platform/systemViews';

/** A modal that is removed with its screen doesn't say when it has come or left; by then it has. */
const MOVED_AFTER_MS = 700;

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
    /** The modal of this turn isn't wanted any more; false where it has opened. */
    withdraw: (turn: Turn): boolean => waiting.delete(turn),
    /** The modal of this turn closes. */
    give(turn: Turn): void {
      if (turn !== holder || stopWaiting) return;
      const noteLeft = noteMovingModal();
      const timer = setTimeout(next, MOVED_AFTER_MS);
      stopWaiting = () => {
        clearTimeout(timer);
        noteLeft();
      };
    },
    /** The modal that closed has left the screen. */
    left(): void {
      if (stopWaiting) next();
    },
    /** The modal below comes in until the answer is called. */
    wait(): () => void {
      const below = () => {};
      holder = below;
      const noteCame = noteMovingModal();
      const came = () => {
        clearTimeout(timer);
        noteCame();
        if (holder === below) next();
      };
      const timer = setTimeout(came, MOVED_AFTER_MS);
      return came;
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
 * stands or leaves, keep one that is to close while it comes in or together with what stands on top of it,
 * and open none of a screen that isn't in front: it takes no turn there.
 */
export function useModalTurn(wanted: boolean, leaving: boolean) {
  const place = useContext(ModalPlace);
  const inFront = useContext(ScreenInFront);
  const [onTop] = useState(createModalPlace);
  const [shown, setShown] = useState(false);
  const came = useRef(() => {});
  const stands = wanted && (inFront || shown);
  useLayoutEffect(() => {
    if (!stands || !standOnEachOther()) return undefined;
    const show = () => {
      came.current = onTop.wait();
      setShown(true);
    };
    place.take(show);
    return () => {
      if (place.withdraw(show)) return;
      onTop.pass(() => {
        setShown(false);
        place.give(show);
      });
    };
  }, [stands, place, onTop]);
  // It slides away before it closes.
  const slides = shown && leaving;
  useLayoutEffect(() => (slides ? noteMovingModal() : undefined), [slides]);
  return {
    shown: standOnEachOther() ? shown : wanted,
    came: () => came.current(),
    left: place.left,
    onTop,
  };
}
