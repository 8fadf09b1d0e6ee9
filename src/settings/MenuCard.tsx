import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { useXeltoTheme } from '#/design/theme/provider';

/** Holds the rows of a settings page. */
export function MenuCard({ children }: { children: ReactNode }) {
  const theme = useXeltoTheme();
  return (
    <DSGlassSurface entrance style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
      {children}
    </DSGlassSurface>
  );
}

const styles = StyleSheet.create({ card: { borderRadius: 20, overflow: 'hidden' } });
