import { dsControlMetrics } from '../theme/designTokens';
import type { XeltoTheme } from '../theme/tokens';

const BORDER = 2;

/** By size: height with its border, horizontal and vertical padding, font size and corner radius. */
export const fieldSizes = {
  sm: { h: dsControlMetrics.minTouchTarget + 2 * BORDER, px: 14, py: 10, fs: 13, r: 12 },
  md: { h: 50, px: 18, py: 14, fs: 15, r: 14 },
  lg: { h: 58, px: 22, py: 18, fs: 16, r: 18 },
} as const;

export type FieldSize = keyof typeof fieldSizes;
export type FieldState = 'default' | 'error' | 'success' | 'disabled';

export function fieldStateColor(theme: XeltoTheme, state?: FieldState): string {
  if (state === 'error') return theme.errorText;
  return state === 'success' ? theme.successText : theme.textSubtle;
}

/** As wide at rest as with the focus, so that a field keeps its size. */
export function fieldBoundary(theme: XeltoTheme, state?: FieldState, focused = false) {
  const marked = state === 'error' || state === 'success';
  const atRest = focused ? theme.accentText : 'transparent';
  return { borderWidth: BORDER, borderColor: marked ? fieldStateColor(theme, state) : atRest };
}
