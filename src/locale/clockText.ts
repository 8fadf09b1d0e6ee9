import { twoDigits } from './digits';

/** Whole seconds as minutes and seconds, or minutes as hours and minutes: 305 is "5:05". */
export const clockText = (count: number): string =>
  `${Math.floor(count / 60)}:${twoDigits(count % 60)}`;
