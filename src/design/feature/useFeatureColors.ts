/*
 * Maps the app's theme to the small set of colours that the feature components draw with.
 * `useFeatureColors` reads the current theme and builds a new object on each call, so the result
 * is no stable dependency for a hook.
 */
import { useXeltoTheme } from '../theme/provider';
import type { XeltoTheme } from '../theme/tokens';
import { wordTone } from '../theme/wordTone';

function featureColors(theme: XeltoTheme) {
  const common = { accent: theme.accent, onAccent: theme.onAccent, border: theme.hairline };
  // Any name but 'dark' gets the light set. Both branches must offer the same keys, since callers
  // read them without asking which theme is on.
  return theme.name === 'dark'
    ? {
        ...common,
        bg: theme.surface,
        panel: theme.glass,
        text: theme.text,
        muted: theme.textSubtle,
        selected: theme.accentSoft,
        selectedText: theme.accentText,
        selectedBorder: theme.accentBorder,
        control: theme.control,
        field: theme.insetGlass,
      }
    : {
        ...common,
        bg: '#EDF1F7',
        panel: '#F8FAFD',
        text: '#283349',
        muted: wordTone(theme, '#62718A'),
        selected: theme.accent,
        selectedText: '#fff',
        selectedBorder: theme.accent,
        control: '#EDF1F7',
        field: '#EDF1F7',
      };
}

export type FeatureColors = ReturnType<typeof featureColors>;

export const useFeatureColors = (): FeatureColors => featureColors(useXeltoTheme());
