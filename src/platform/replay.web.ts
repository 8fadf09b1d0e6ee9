import type { ReplayOptions } from './replay';

export const optIn = (): void => undefined;

export const startReplay = (_key: string, _options: ReplayOptions): void => undefined;

/** Nothing records a page; the mark shows what phones would hide. */
export const replayMask = { dataSet: { replay: 'hidden' } } as typeof import('./replay').replayMask;
