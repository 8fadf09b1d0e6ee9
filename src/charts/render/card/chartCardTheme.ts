/*
 * Builds the style sheet that the chart cards share from the workout summary's theme, and offers
 * it as a hook. Colours follow the theme that is passed in, while row direction and text alignment
 * follow the locale.
 */
import { StyleSheet } from 'react-native';
import { buildAppLayout } from '#/design/layout';
import { xeltoFonts } from '#/design/theme/tokens';
import { useWorkoutSummaryStyles, type WorkoutSummaryTheme } from '#/design/theme/workoutSummary';
import { isRtlLocale } from '#/locale/translate';

/** The parts of a chart's card: its heads, its icon and its row of ranges. */
export function createChartCardTheme(theme: WorkoutSummaryTheme) {
  const { surface, surfaceInset, textPrimary, textMuted } = theme;
  const { bold: fontFamily, number } = xeltoFonts;
  // Read while the sheet is being built, so a sheet that exists already keeps its direction until
  // the builder runs again.
  const { row, textAlign } = buildAppLayout(isRtlLocale());
  // Common to both densities, which differ only in their gap: 10 normally, 6 when compact.
  const inner = { backgroundColor: surface, paddingHorizontal: 16, paddingVertical: 14 };
  return StyleSheet.create({
    surface: { backgroundColor: surface, width: '100%' },
    inner: { ...inner, gap: 10 },
    innerCompact: { ...inner, gap: 6 },
    iconWell: { backgroundColor: surfaceInset, flexShrink: 0 },
    iconInner: { width: 32, height: 32, alignItems: 'center', justifyContent: 'center' },
    eye: {
      fontFamily,
      fontSize: 10,
      letterSpacing: 1.4,
      textTransform: 'uppercase',
      textAlign,
      color: textMuted,
    },
    title: {
      fontFamily,
      fontSize: 14,
      letterSpacing: -0.2,
      lineHeight: 18,
      textAlign,
      color: textPrimary,
    },
    period: {
      fontFamily: number,
      fontSize: 11,
      letterSpacing: 0.2,
      lineHeight: 16,
      textAlign,
      color: textMuted,
      marginTop: 2,
    },
    pillInner: { backgroundColor: surfaceInset, paddingHorizontal: 12, paddingVertical: 7 },
    segTrackRow: { ...row, alignItems: 'center', gap: 2 },
    segPill: { paddingHorizontal: 13, paddingVertical: 6, borderRadius: 9 },
    segPillLabel: { fontFamily, fontSize: 12, color: textMuted },
    /** Over the label of the chosen one. */
    segPillLabelActive: { color: textPrimary },
  });
}

/**
 * Derived from the builder, so a style added there is known to the users of the hook without a
 * second list.
 */
export type ChartCardStyles = ReturnType<typeof createChartCardTheme>;

export const useChartCardTheme = (): ChartCardStyles =>
  useWorkoutSummaryStyles(createChartCardTheme);
