import type { ReplayOptions } from './replay';

export const optIn = (): void => undefined;

export const startReplay = (_key: string, _options: ReplayOptions): void => undefined;

/** Nothing records a page. */
export const replayMask: typeof import('./replay').replayMask = {};
