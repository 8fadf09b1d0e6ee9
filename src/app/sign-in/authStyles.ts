import { StyleSheet } from 'react-native';
import { useXeltoStyles, useXeltoTheme } from '#/design/theme/provider';
import type { XeltoTheme } from '#/design/theme/tokens';
import { localeValue } from '#/locale/translate';

function createStyles(theme: XeltoTheme) {
  // The text itself says which way it runs: a server may answer in another language.
  const reading = { textAlign: localeValue('right', 'left') } as const;
  const leftToRight = { textAlign: 'left', writingDirection: 'ltr' } as const;
  return StyleSheet.create({
    safeArea: { flex: 1, backgroundColor: theme.surface },
    container: { width: '100%', maxWidth: 520, alignSelf: 'center' },
    content: { paddingHorizontal: 24, paddingTop: 24, paddingBottom: 32, gap: 24 },
    form: { gap: 16 },
    title: { ...reading, color: theme.text, fontFamily: theme.fontBold, fontSize: 20 },
    body: {
      ...reading,
      color: theme.textMuted,
      fontFamily: theme.fontRegular,
      fontSize: 14,
      lineHeight: 24,
    },
    mobile: { ...reading, color: theme.textSubtle, fontSize: 15, writingDirection: 'ltr' },
    error: {
      ...reading,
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
