/*
 * Holds its children back until `startLocale` has resolved, then draws them in a view that fills
 * the screen and sets the layout direction. The page's language has an effect of its own, so a
 * later change reaches it without another start.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { setPageLanguage } from '#/platform/layoutDirection';
import { startLocale } from './startLocale';
import { appLayoutDirection } from './translate';
import { useLocale } from './useLocale';

/** Draws the app once its language is known and the first texts are there. */
export function LocaleProvider({ children }: { children: ReactNode }) {
  const [ready, setReady] = useState(false);
  const { locale } = useLocale();

  useEffect(() => {
    // Keeps a late start from setting state after unmounting.
    let mounted = true;
    void startLocale().then(() => {
      if (mounted) setReady(true);
    });
    return () => {
      mounted = false;
    };
  }, []);

  useEffect(() => setPageLanguage(locale), [locale]);

  return ready ? <View style={[styles.fill, appLayoutDirection]}>{children}</View> : null;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
