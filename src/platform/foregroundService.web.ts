import type { ForegroundServiceType } from './foregroundService';

export function registerForegroundService(): void {}

export const isKeptAwake = (): boolean => false;

/** A page works as long as it is shown. */
export const showForegroundService = async (
  _notification: { title: string; body: string },
  _type: ForegroundServiceType,
): Promise<boolean> => false;

export async function stopForegroundService(): Promise<void> {}

export async function endForgottenService(): Promise<void> {}

/** A page goes on behind others. */
export const askForTime = (): (() => void) => () => undefined;
