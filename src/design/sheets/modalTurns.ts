import { createContext, useContext, useLayoutEffect, useState } from 'react';
import { Platform } from 'react-native';

/** A modal that is removed with its screen doesn't say when it has left; by then it has. */
const LEFT_AFTER_MS = 700;

type Turn = () => void;

/** Where one modal stands after the other: on the screen, or on top of another modal. */
function createModalPlace() {
  const waiting = new Map<Turn, { stays: boolean }>();
  let holder: Turn | undefined;
  let leaving: ReturnType<typeof setTimeout> | undefined;

  function next(): void {
    clearTimeout(leaving);
    leaving = undefined;
    holder = undefined;
    for (const [turn, { stays }] of waiting) {
      waiting.delete(turn);
      if (stays) holder = turn;
      turn();
      if (holder) return;
    }
  }
  function join(turn: Turn, stays: boolean): void {
    waiting.set(turn, { stays });
    if (!holder) next();
  }
  return {
    /** Calls back as soon as nothing else stands here. */
    take: (turn: Turn) => join(turn, true),
    /** The modal of this turn closes, or isn't wanted any more. */
    give(turn: Turn): void {
      if (!waiting.delete(turn) && turn === holder) leaving ??= setTimeout(next, LEFT_AFTER_MS);
    },
    /** The modal that closed has left the screen. */
    left(): void {
      if (leaving !== undefined) next();
    },
    /** Calls back between two modals. */
    pass: (go: () => void) => join(go, false),
  };
}

/** The place that the modals below share. */
export const ModalPlace = createContext(createModalPlace());

/**
 * iPhones drop a modal that is to open while another one stands or leaves, and keep one that is to
 * close together with what stands on top of it.
 */
const inOrder = () => Platform.OS === 'ios';

/** Tells when a modal that is wanted may stand there. */
export function useModalTurn(wanted: boolean) {
  const place = useContext(ModalPlace);
  const [onTop] = useState(createModalPlace);
  const [shown, setShown] = useState(false);
  useLayoutEffect(() => {
    if (!wanted || !inOrder()) return undefined;
    const show = () => setShown(true);
    place.take(show);
    return () =>
      onTop.pass(() => {
        setShown(false);
        place.give(show);
      });
  }, [wanted, place, onTop]);
  return { shown: inOrder() ? shown : wanted, left: place.left, onTop };
}
