/*
 * Derives the colours of the plan's pages from the app theme; components read them through the
 * hook, so they follow a change of theme.
 */
import { useXeltoStyles } from '#/design/theme/provider';
import type { XeltoTheme } from '#/design/theme/tokens';

/**
 * Some tones are fixed for both themes; others switch on the name, and a theme not called `dark`
 * gets the light values.
 */
export function createPageTheme(theme: XeltoTheme) {
  const dark = theme.name === 'dark';
  return {
    bg1: theme.surface,
    bg2: theme.surfaceRaised,
    bg3: theme.surfaceSunken,
    pink: dark ? theme.accentText : '#BE1553',
    onPink: dark ? theme.onAccent : '#FFFFFF',
    green: '#1FAE63',
    gold: dark ? '#F5B740' : '#956400',
    blue: dark ? '#79B6FF' : '#2161A8',
    gray: theme.textSubtle,
    t1: theme.text,
    t2: theme.textMuted,
    t3: theme.textSubtle,
    glassBorder: theme.hairline,
    infoBg: 'rgba(44,123,212,0.08)',
    infoBorder: 'rgba(44,123,212,0.22)',
  };
}

/** The colours of the annual plan's pages. */
export const usePageTheme = () => useXeltoStyles(createPageTheme);
