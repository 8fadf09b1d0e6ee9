import type { ThemeName } from '#/design/theme/tokens';

const COLORS: Record<ThemeName, readonly [string, string, string]> = {
  dark: ['#F45C97', '#46CDE4', '#B795FA'],
  light: ['#BB185A', '#087F96', '#7546C2'],
};

/** The colour of an athlete by the place among those compared, in every view of the panel. */
export const trendColor = (theme: ThemeName, position: number): string =>
  COLORS[theme][position % 3] ?? COLORS[theme][0];
