import type { ForegroundService, ForegroundServiceType } from './foregroundService';

export function registerForegroundService(): void {}

export const isKeptAwake = (): boolean => false;

export const canFollow = async (): Promise<boolean> => false;

/** A page works as long as it is shown. */
export const showForegroundService = async (
  _notification: { title: string; body: string },
  _types: readonly ForegroundServiceType[],
): Promise<ForegroundService> => ({ kept: false, whole: true });

export async function stopForegroundService(): Promise<void> {}

export async function leaveForegroundService(_notification: {
  title: string;
  body: string;
}): Promise<void> {}

export async function endForgottenService(): Promise<void> {}

/** A page goes on behind others. */
export const askForTime = (): (() => void) => () => undefined;
