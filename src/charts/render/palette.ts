import { useXeltoTheme } from '#/design/theme/provider';
import type { ThemeName } from '#/design/theme/tokens';
import { resolveSportIconName, type SportIconName } from '#/workout-model/sports/sportIconName';
import { STRUCTURE_ZONE_COLORS } from '#/workout-model/structure/zoneColors';

/** The colours that charts tell their series apart by; an L is the lighter partner. */
export const BLUE = '#4A7BE5';
export const BLUEL = '#5BA3F5';
export const PINK = '#DF2063';
export const PINKL = '#EA4782';
export const GREEN = '#1FAE63';
export const GREENL = '#3CC67D';
export const CYAN = '#29D4C6';
export const GOLD = '#F5B740';
export const EMBER = '#FF6B3D';
export const VIOLET = '#8E7BF0';

/** From zone 1 to zone 5, which also stands for those above it. */
export const ZONE_COLORS = Object.values(STRUCTURE_ZONE_COLORS);

/** By the names that the server has for what charts sum up. */
export const METRIC_COLORS = {
  tss_actual: GOLD,
  distance: BLUE,
  total_time: CYAN,
  total_ascent: GREEN,
  total_descent: GOLD,
  work: VIOLET,
  calories: PINK,
  if_actual: EMBER,
} as const;

/** For what has no colour of its own. */
export const DONUT_PALETTE = [BLUE, VIOLET, PINK, CYAN, GREEN, GOLD, EMBER] as const;

export const SPORT_COLORS = {
  bike: BLUE,
  run: GREEN,
  swim: CYAN,
  strength: PINK,
  ski: VIOLET,
  'mtn-bike': VIOLET,
  other: VIOLET,
} as const;

const sportColors = new Map<string, string>(Object.entries(SPORT_COLORS));

/** The same sport has many names, and one icon. */
const iconColors: Partial<Record<SportIconName, string>> = {
  'bike-fast': SPORT_COLORS.bike,
  bike: SPORT_COLORS['mtn-bike'],
  'run-fast': SPORT_COLORS.run,
  swim: SPORT_COLORS.swim,
  dumbbell: SPORT_COLORS.strength,
  'ski-cross-country': SPORT_COLORS.ski,
};

export const paletteColor = (at: number): string =>
  DONUT_PALETTE[at % DONUT_PALETTE.length] ?? BLUE;

/** Phones can't draw a colour that they can't read. */
export const isColor = (value: unknown): value is string =>
  typeof value === 'string' && /^#[\da-f]{6}$/i.test(value);

/** The colour that the server gives a sport, else the sport's own, else one by its place. */
export const sportColor = (given: unknown, name: string, at: number): string =>
  isColor(given)
    ? given
    : (sportColors.get(name.toLowerCase()) ??
      iconColors[resolveSportIconName(undefined, name)] ??
      paletteColor(at));

const DEEP_GOLD = '#C28A17';

/** Colours that a card of the theme all but swallows, each with the tone of it that stands out. */
const SEEN: Record<ThemeName, Readonly<Record<string, string>>> = {
  dark: { '#9d3e41': '#D9575B', '#237e0d': '#3FA826' },
  light: { '#f5b740': DEEP_GOLD, '#f4b942': DEEP_GOLD, '#ebb550': DEEP_GOLD },
};

/** For lines, and whatever else has no area that would carry its colour. */
export function useSeenColor(): (color: string) => string {
  const tones = SEEN[useXeltoTheme().name];
  return (color) => tones[color.toLowerCase()] ?? color;
}
