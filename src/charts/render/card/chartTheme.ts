import { useXeltoTheme } from '#/design/theme/provider';
import { graphite, xeltoRadii } from '#/design/theme/tokens';

const { glass, text, muted, subtle, hairline, glassBorder, sunken, surface } = graphite;

export const CHART_LIGHT_COLORS = {
  /** Of the screen behind the cards. */
  screen: '#E8ECF2',
  surface: '#E8ECF2',
  /** Lets nothing through, for sheets and dialogs. */
  surfaceSolid: '#E8ECF2',
  inset: '#DDE2EB',
  text: '#1A1F2B',
  textSecondary: '#586171',
  textMuted: '#586171',
  border: 'rgba(163,177,198,0.22)',
  borderStrong: 'rgba(255,255,255,0.82)',
};

export type ChartColors = typeof CHART_LIGHT_COLORS;

export const CHART_DARK_COLORS: ChartColors = {
  screen: 'transparent',
  surface: glass,
  surfaceSolid: surface,
  inset: sunken,
  text,
  textSecondary: muted,
  textMuted: subtle,
  border: hairline,
  borderStrong: glassBorder,
};

export interface ChartTheme {
  isDark: boolean;
  colors: ChartColors;
}

/** The look of the charts screens, which follows the app's theme. */
export function useChartTheme(): ChartTheme {
  const isDark = useXeltoTheme().name === 'dark';
  return { isDark, colors: isDark ? CHART_DARK_COLORS : CHART_LIGHT_COLORS };
}

export const chartRadiusLg = xeltoRadii.lg;
export const chartRadiusMd = 12;
export const chartRadiusSm = 10;
