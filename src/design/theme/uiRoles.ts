/*
 * Derives colours for particular uses, such as placeholders and chart lines, from a theme. Some
 * are fixed per theme name, the rest are taken from the theme's own keys.
 */
import type { XeltoTheme } from './tokens';

/** Colours by what they are for, on top of the theme. */
export function uiRoles(theme: XeltoTheme) {
  // Both branches need the same keys, or callers could not read a role without first checking the
  // theme.
  const byTheme =
    theme.name === 'dark'
      ? {
          controlBorder: '#85917D',
          chartGrid: '#63705D',
          chartReference: '#DCE3D7',
          modalScrim: 'rgba(0,0,0,0.60)',
          avatarFallback: theme.surfaceSunken,
        }
      : {
          controlBorder: '#697586',
          chartGrid: '#AAB4C2',
          chartReference: '#586171',
          modalScrim: 'rgba(16,22,34,0.40)',
          avatarFallback: '#DDE2EB',
        };
  return {
    ...byTheme,
    placeholder: theme.textSubtle,
    destructiveText: theme.errorText,
    avatarForeground: theme.textMuted,
    focusBorder: theme.accentText,
  };
}
