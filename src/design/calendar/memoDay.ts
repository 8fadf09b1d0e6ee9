import { type ComponentType, memo, type NamedExoticComponent } from 'react';

/**
 * A press changes two of the days on the screen, and every calendar builds its days anew: a day is
 * drawn again only when something that it shows has changed.
 */
export function memoDay<Props extends { day: object }>(
  Day: ComponentType<Props>,
  lookOf: (day: Props['day']) => readonly unknown[],
): NamedExoticComponent<Props> {
  return memo(Day, (before, after) => {
    const { day, ...rest } = before;
    const look = lookOf(after.day);
    return (
      lookOf(day).every((part, at) => part === look[at]) &&
      Object.entries(rest).every(([name, value]) => value === after[name as keyof Props])
    );
  });
}
