import { Platform } from 'react-native';
import { nextPicture } from './nextPicture';

/**
 * iPhones put a picker, the share sheet or the file viewer on the modal in front, and drop it when that
 * closes; a modal that opens meanwhile never comes up. So these views and the app's modals wait for each
 * other. Android's stand beside the app.
 */
export const standOnEachOther = (): boolean => Platform.OS === 'ios';

/** The answer comes while such a view is still leaving. */
const LEFT_AFTER_MS = 700;

interface SystemView {
  /** When it was opened; nothing while it waits. */
  since?: number;
}

const views = new Set<SystemView>();
const movingModals = new Set<object>();
/** Each is called once, with the next change. */
const waiting = new Set<() => void>();

function tell(): void {
  const all = [...waiting];
  waiting.clear();
  for (const look of all) look();
}
const change = (): Promise<void> => new Promise((resolve) => void waiting.add(resolve));

/** Whether one is open, or about to be. */
export const isSystemViewOpen = (): boolean => views.size > 0;

const isCovered = (): boolean => [...views].some(({ since }) => since !== undefined);

/**
 * Whether a modal has to wait until it opens or closes; `again` is then called when it may look once
 * more. What closes goes before a view that only waits, and that one before what opens.
 */
export function waitsForSystemView(opens: boolean, again: () => void): boolean {
  const waits = opens ? isSystemViewOpen() : isCovered();
  if (waits) waiting.add(again);
  return waits;
}

/** A modal comes in or leaves until the answer is called. */
export function noteMovingModal(): () => void {
  const modal = {};
  movingModals.add(modal);
  return () => {
    if (movingModals.delete(modal)) tell();
  };
}

/** Settles when those that open or close by the present press have come or left. */
export async function modalsStand(): Promise<void> {
  await nextPicture();
  while (movingModals.size > 0) await change();
}

/** Settles when no such view is over the app. */
export async function uncovered(): Promise<void> {
  while (isCovered()) await change();
}

/**
 * Opens a view of the system that iPhones put over the app. With `answersAtOnce` its promise settles as
 * it comes up.
 */
export async function openSystemView<Answer>(
  open: () => Promise<Answer>,
  { answersAtOnce = false } = {},
): Promise<Answer> {
  if (!standOnEachOther()) return open();
  const view: SystemView = {};
  views.add(view);
  let stays = false;
  try {
    await nextPicture();
    while (movingModals.size > 0 || isCovered()) await change();
    view.since = performance.now();
    const answer = await open();
    stays = answersAtOnce;
    return answer;
  } finally {
    if (!stays) setTimeout(() => close(view), LEFT_AFTER_MS);
  }
}

function close(view: SystemView): void {
  if (views.delete(view)) tell();
}

/**
 * For each touch that the app gets, also in a modal: no such view is over it any more. Some answers never
 * come, and others too early. The second half of a double press arrives before the view does.
 */
export function noteAppTouch(): void {
  const now = performance.now();
  for (const view of views) {
    if (view.since !== undefined && now - view.since > LEFT_AFTER_MS) close(view);
  }
}
