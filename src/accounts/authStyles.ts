/*
 * Turns the theme into one style sheet for layout, text and inputs, and hands it out through a
 * hook together with the theme itself.
 */
import { StyleSheet } from 'react-native';
import { useXeltoStyles, useXeltoTheme } from '#/design/theme/provider';
import type { XeltoTheme } from '#/design/theme/tokens';

function createStyles(theme: XeltoTheme) {
  // Keeps digits running from left to right where the language runs the other way. codeInput
  // spreads this first and sets textAlign after it, so the code is centred and only the writing
  // direction is left from here.
  const leftToRight = { textAlign: 'left', writingDirection: 'ltr' } as const;
  return StyleSheet.create({
    safeArea: { flex: 1, backgroundColor: theme.surface },
    container: { width: '100%', maxWidth: 520, alignSelf: 'center' },
    content: { paddingHorizontal: 24, paddingTop: 24, paddingBottom: 32, gap: 24 },
    form: { gap: 16 },
    title: { color: theme.text, fontFamily: theme.fontBold, fontSize: 20 },
    body: {
      color: theme.textMuted,
      fontFamily: theme.fontRegular,
      fontSize: 14,
      lineHeight: 24,
    },
    mobile: { color: theme.textSubtle, fontSize: 15, writingDirection: 'ltr' },
    error: {
      color: theme.errorText,
      fontFamily: theme.fontRegular,
      fontSize: 13,
      lineHeight: 22,
    },
    codeInput: { ...leftToRight, textAlign: 'center', fontSize: 24, letterSpacing: 10 },
    action: { width: '100%', marginTop: 8 },
  });
}

/** The look that the forms before the sign-in have in common. */
export function useAuthStyles() {
  return { theme: useXeltoTheme(), styles: useXeltoStyles(createStyles) };
}
