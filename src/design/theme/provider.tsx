import {
  createContext,
  type ReactNode,
  useContext,
  useDeferredValue,
  useMemo,
  useSyncExternalStore,
} from 'react';
import type { LocaleCode } from '#/locale/translate';
import { LocaleContext, useLocale } from '#/locale/useLocale';
import { neverChanges } from '#/platform/neverChanges';
import { getThemePreference, subscribeThemePreference, useAppThemePreference } from './preference';
import { type ThemeName, type XeltoTheme, xeltoThemes } from './tokens';

/** `useXeltoTheme` asks it. Only `DataText` does so by itself, since hooks can't be left out. */
export const ThemeContext = createContext<XeltoTheme | null>(null);

interface XeltoThemeProviderProps {
  /** A fixed theme for this subtree; without one it follows the app's preference. */
  theme?: ThemeName;
  children?: ReactNode;
}

export function XeltoThemeProvider({ theme, children }: XeltoThemeProviderProps) {
  const preference = useAppThemePreference();
  return <ThemeContext value={xeltoThemes[theme ?? preference]}>{children}</ThemeContext>;
}

/**
 * Stands around screens: those out of sight take another theme or language after the one that is seen.
 * No provider stands above: when its theme changed, React would draw all of them at once.
 */
export function SeenFirst({ seen, children }: { seen: boolean; children: ReactNode }) {
  const theme = useXeltoTheme();
  const { locale } = useLocale();
  const laterTheme = useDeferredValue(theme);
  const laterLocale = useDeferredValue(locale);
  return (
    <ThemeContext value={seen ? theme : laterTheme}>
      <LocaleContext value={seen ? locale : laterLocale}>{children}</LocaleContext>
    </ThemeContext>
  );
}

export function useXeltoTheme(name?: ThemeName): XeltoTheme {
  const inherited = useContext(ThemeContext);
  const known = name ? xeltoThemes[name] : inherited;
  // The provider follows the preference for everything below it.
  const preferred = useSyncExternalStore(
    known ? neverChanges : subscribeThemePreference,
    getThemePreference,
    getThemePreference,
  );
  return known ?? xeltoThemes[preferred];
}

/** The factory must be a constant of its module: an inline one builds the styles at every drawing. */
export function useXeltoStyles<Styles>(
  factory: (theme: XeltoTheme, locale: LocaleCode) => Styles,
): Styles {
  const theme = useXeltoTheme();
  const { locale } = useLocale();
  return useMemo(() => factory(theme, locale), [factory, theme, locale]);
}
