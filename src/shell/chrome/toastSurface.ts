import { createHeld, useHeld } from '#/backend/store/held';
import { untilAppActive } from '#/platform/appState';
import { createFrontHosts, useIsInFront } from './frontHosts';

export interface ToastMessage {
  type: 'success' | 'error' | 'info';
  text1: string;
  text2?: string;
}

const VISIBLE_MS = 4200;

const shown = createHeld<ToastMessage | undefined>(undefined);
let timer: ReturnType<typeof setTimeout> | undefined;
const hosts = createFrontHosts();

/** Takes the place of the toast before it. */
export function showToast(message: ToastMessage): void {
  clearTimeout(timer);
  const toast = { ...message };
  shown.set(toast);
  // Nobody reads it behind a locked screen.
  void untilAppActive().then(() => {
    if (shown.get() !== toast) return;
    clearTimeout(timer);
    timer = setTimeout(hideToast, VISIBLE_MS);
  });
}

export function hideToast(): void {
  clearTimeout(timer);
  shown.set(undefined);
}

/** The toast for this host to draw. */
export function useToast(): ToastMessage | undefined {
  const toast = useHeld(shown);
  return useIsInFront(hosts) ? toast : undefined;
}
