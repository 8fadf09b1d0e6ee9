import { type ComponentProps, createContext, useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { useXeltoTheme } from '#/design/theme/provider';

/** Whether a home is drawn flat inside another page, as a coach sees an athlete's. */
export const HomeOverviewContext = createContext(false);

export const useEmbeddedHome = (): boolean => useContext(HomeOverviewContext);

interface HomeOverviewSurfaceProps extends ComponentProps<typeof DSGlassSurface> {
  /** The line above an embedded card. */
  divider?: boolean;
}

/** What a card of the home stands on: glass of its own, or a section of the page around it. */
export function HomeOverviewSurface({ divider = true, style, ...view }: HomeOverviewSurfaceProps) {
  const theme = useXeltoTheme(view.theme);
  if (!useEmbeddedHome()) {
    const card = [styles.card, { backgroundColor: theme.surfaceRaised }, style];
    return <DSGlassSurface {...view} entrance style={card} />;
  }
  return <View {...view} style={[style, styles.section, !divider && styles.undivided]} />;
}

const styles = StyleSheet.create({
  card: { gap: 12, padding: 16, borderRadius: 22 },
  section: {
    gap: 12,
    marginHorizontal: 0,
    marginTop: 0,
    padding: 0,
    paddingHorizontal: 16,
    paddingTop: 12,
    paddingBottom: 16,
    backgroundColor: 'transparent',
    borderRadius: 0,
    borderWidth: 0,
    borderTopWidth: 1,
    borderColor: 'transparent',
    borderTopColor: '#D7E8C921',
  },
  undivided: { borderTopWidth: 0 },
});
