/*
 * Builds a light and a dark colour set for the workout summary and offers hooks that read them. A
 * base palette is overlaid first with values from the app's theme, then with those particular to
 * light or dark. Both sets are made once at load, and the hooks choose between them by the name of
 * the current theme. Zone colours stand apart and are the same in both.
 */
import { useMemo } from 'react';
import type { LocaleCode } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useXeltoTheme } from './provider';
import { type ThemeName, type XeltoTheme, xeltoThemes } from './tokens';

/**
 * The base for both themes. A value here shows only where summaryTheme doesn't replace it: the
 * cyan reaches both sets, the surface neither. It has to stand above workoutSummaryThemes, which
 * is built from it while the module loads.
 */
export const workoutSummaryPalette = {
  surface: '#E8ECF2',
  surfaceInset: '#DDE2EB',
  panel: '#E8ECF2',
  panelBorder: 'rgba(163,177,198,0.20)',
  tableHead: '#DDE2EB',
  accent: '#EA4782',
  onAccent: '#FFFFFF',
  selectionBg: '#BE1553',
  selectionBorder: 'transparent',
  selectionText: '#FFFFFF',
  disabledBg: '#B0B8C8',
  disabledText: '#FFFFFF',
  textPrimary: '#1A1F2B',
  textPlaceholder: '#3A4254',
  textSecondary: '#6B7282',
  textMuted: '#9AA1B1',
  textFaint: '#B0B8C8',
  pink: '#EA4782',
  pinkText: '#BE1553',
  pinkDeep: '#BE1553',
  pinkSoftBg: 'rgba(234,71,130,0.15)',
  green: '#3CC67D',
  greenText: '#147947',
  greenSoftBg: 'rgba(60,198,125,0.15)',
  greenSoftBg10: 'rgba(60,198,125,0.10)',
  gold: '#F5B740',
  goldText: '#956400',
  goldSoftBg: 'rgba(245,183,64,0.15)',
  cyan: '#29C8D4',
  orange: '#FF8A65',
  orangeSoftBg: 'rgba(255,138,101,0.15)',
  divider: 'rgba(163,177,198,0.20)',
  dividerSoft: 'rgba(163,177,198,0.15)',
  shadowDark: 'rgba(0,0,0,0.55)',
  shadowLight: 'rgba(80,100,140,0.30)',
};

/**
 * Without "as const" the values have type string rather than one literal each, which lets
 * summaryTheme put other colours in.
 */
export type WorkoutSummaryTheme = typeof workoutSummaryPalette;

/** The palette with everything that either theme decides itself. */
function summaryTheme(theme: XeltoTheme): WorkoutSummaryTheme {
  // The spread comes first so that the theme's values win; the branches below spread this in turn
  // and override it the same way.
  const common = {
    ...workoutSummaryPalette,
    surface: theme.surface,
    surfaceInset: theme.surfaceSunken,
    onAccent: theme.onAccent,
    textPrimary: theme.text,
    textPlaceholder: theme.textMuted,
    textSecondary: theme.textMuted,
    textMuted: theme.textSubtle,
    textFaint: theme.textSubtle,
    pinkText: theme.accentText,
    divider: theme.hairline,
    dividerSoft: theme.hairline,
  };
  // Light keeps the palette's pink accent, selection and disabled colours, and takes only panels,
  // table head and shadows anew.
  if (theme.name === 'light') {
    return {
      ...common,
      panel: theme.surface,
      panelBorder: theme.hairline,
      tableHead: theme.surfaceSunken,
      shadowDark: 'rgba(0,0,0,0.22)',
      shadowLight: 'rgba(255,255,255,0.82)',
    };
  }
  // Here the accent roles turn from pink to the theme's green, including keys with pink in their
  // name: pink becomes accentText, #B8E87F. Green and gold text use the brighter base tones, while
  // keys not listed, such as orange, stay as in the palette.
  return {
    ...common,
    panel: theme.glass,
    panelBorder: theme.glassBorder,
    tableHead: 'transparent',
    accent: theme.accent,
    selectionBg: theme.accentSoft,
    selectionBorder: theme.accentBorder,
    selectionText: theme.accentText,
    disabledBg: theme.surfaceRaised,
    disabledText: theme.textDisabled,
    pink: theme.accentText,
    pinkDeep: theme.accent,
    pinkSoftBg: theme.accentSoft,
    greenText: workoutSummaryPalette.green,
    goldText: workoutSummaryPalette.gold,
    shadowDark: 'rgba(0,0,0,0.72)',
    shadowLight: 'rgba(94,110,142,0.24)',
  };
}

/**
 * Since each set is built once, its identity is stable, and styles memoized on it survive until
 * the theme changes.
 */
export const workoutSummaryThemes: Record<ThemeName, WorkoutSummaryTheme> = {
  light: summaryTheme(xeltoThemes.light),
  dark: summaryTheme(xeltoThemes.dark),
};

/**
 * Uses only the name of the inherited theme, so inside a provider with a fixed theme it follows
 * that one.
 */
export const useWorkoutSummaryTheme = (): WorkoutSummaryTheme =>
  workoutSummaryThemes[useXeltoTheme().name];

/** The factory must be a constant of its module: an inline one builds the styles at every drawing. */
export function useWorkoutSummaryStyles<Styles>(
  factory: (theme: WorkoutSummaryTheme, locale: LocaleCode) => Styles,
): Styles {
  const theme = useWorkoutSummaryTheme();
  const { locale } = useLocale();
  // Styles are rebuilt when the factory, the theme or the language changes. The locale is passed
  // on so that a factory can choose fonts or direction by it.
  return useMemo(() => factory(theme, locale), [factory, theme, locale]);
}

/** By training zone, the first one first; zones beyond the last share its colour. */
export const zoneColors = [
  { bottom: '#1FAE63' },
  { bottom: '#1A9BA5' },
  { bottom: '#E0981A' },
  { bottom: '#E55427' },
  { bottom: '#BE1553' },
  { bottom: '#A21CAF' },
  { bottom: '#6D28D9' },
] as const;
