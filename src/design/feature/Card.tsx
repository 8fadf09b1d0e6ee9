/*
 * Draws its children on a glass surface with rounded corners, in the panel color that the feature
 * colors hook gives at each render.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { DSGlassSurface } from '../surfaces/DSGlassSurface';
import { useFeatureColors } from './useFeatureColors';

export const Card = ({ children }: { children?: ReactNode }) => (
  <DSGlassSurface entrance style={[styles.card, { backgroundColor: useFeatureColors().panel }]}>
    {children}
  </DSGlassSurface>
);

const styles = StyleSheet.create({ card: { gap: 9, padding: 14, borderRadius: 18 } });
