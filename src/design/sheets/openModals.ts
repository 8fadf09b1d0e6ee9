import { useContext, useEffect, useEffectEvent } from 'react';
import { createHeld, useHeld } from '#/backend/store/held';
import { nextPicture } from '#/platform/nextPicture';
import { sleep } from '#/platform/sleep';
import { modalsStand, standOnEachOther, uncovered } from '#/platform/systemViews';
import { ModalPlace } from './modalTurns';

interface OpenModal {
  place: object;
  /** Where others stand on top of it. */
  onTop: object;
  /** Its own way out, which may ask the user. */
  close(): void;
}

const open = createHeld<readonly OpenModal[]>([]);

export const isModalOpen = (): boolean => open.get().length > 0;

/** Has the modal found here while it is shown. */
export function useOpenModal(shown: boolean, onTop: object, close: () => void): void {
  const place = useContext(ModalPlace);
  const closeNow = useEffectEvent(close);
  useEffect(() => {
    if (!shown) return undefined;
    const modal = { place, onTop, close: () => closeNow() };
    open.set([...open.get(), modal]);
    return () => open.set(open.get().filter((each) => each !== modal));
  }, [shown, place, onTop]);
}

const until = (isSo: () => boolean): Promise<void> =>
  new Promise((resolve) => {
    const look = () => {
      if (!isSo()) return;
      stop();
      resolve();
    };
    const stop = open.subscribe(look);
    look();
  });

const topModal = (): OpenModal | undefined =>
  open.get().findLast(({ onTop }) => !open.get().some(({ place }) => place === onTop));

let lastAsked = 0;

/**
 * Closes what is open from the top down, each by its own way out. Where the user stays, it waits until he
 * leaves by himself. False when somebody else has asked meanwhile.
 */
export async function leaveModals(): Promise<boolean> {
  lastAsked += 1;
  const asked = lastAsked;
  while (topModal()) {
    // On iPhones one that is taken away below something else, or while it comes in, would stay for good.
    await uncovered();
    if (standOnEachOther()) await modalsStand();
    if (asked !== lastAsked) return false;
    const modal = topModal();
    modal?.close();
    await until(() => !modal || !open.get().includes(modal));
    if (standOnEachOther()) await modalsStand();
  }
  return asked === lastAsked;
}

/** How many are about to remove screens. */
const removals = createHeld(0);

/** Whether all modals have to go, whatever is still to be done in them. */
export const useNoneMayStand = (): boolean => useHeld(removals) > 0;

/** Whatever else keeps a modal, nobody stays in screens that have to go. */
const LONGEST_WAY_OUT_MS = 5000;

/** None can leave below a view of the system. */
async function lastMoment(): Promise<void> {
  await uncovered();
  await sleep(LONGEST_WAY_OUT_MS);
}

async function allLeft(): Promise<void> {
  await until(() => open.get().length === 0);
  await modalsStand();
}

/**
 * Removes screens. Modals that iPhones would have to remove together with them leave before, one after
 * the other: an empty one would stay over the app.
 */
export async function removeScreens(remove: () => void | Promise<void>): Promise<void> {
  if (!standOnEachOther() || open.get().length === 0) {
    await remove();
    return;
  }
  removals.set(removals.get() + 1);
  try {
    await Promise.race([allLeft(), lastMoment()]);
    await remove();
    await nextPicture();
  } finally {
    removals.set(removals.get() - 1);
  }
}
