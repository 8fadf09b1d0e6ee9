import { type ComponentProps, createContext, useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';

/** Whether a home is drawn flat inside another page, as a coach sees an athlete's. */
export const HomeOverviewContext = createContext(false);

export const useEmbeddedHome = (): boolean => useContext(HomeOverviewContext);

interface HomeOverviewSurfaceProps extends ComponentProps<typeof DSGlassSurface> {
  /** The line above an embedded card. */
  divider?: boolean;
}

/** What a card of the home stands on: glass of its own, or a section of the page around it. */
export function HomeOverviewSurface({
  theme,
  divider = true,
  style,
  ...view
}: HomeOverviewSurfaceProps) {
  if (!useEmbeddedHome()) {
    return <DSGlassSurface {...view} theme={theme} entrance style={style} />;
  }
  return <View {...view} style={[style, styles.section, !divider && styles.undivided]} />;
}

const styles = StyleSheet.create({
  section: {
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
    elevation: 0,
    shadowOpacity: 0,
    boxShadow: 'none',
  },
  undivided: { borderTopWidth: 0 },
});
