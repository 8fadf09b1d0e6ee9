import { useMemo } from 'react';
import { brandAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import type { XeltoTheme } from '#/design/theme/tokens';

export interface RecorderTheme extends XeltoTheme {
  heartRateIcon: string;
  /** The large figures lie on dark ground in both themes: they are read in the sun. */
  instrument: string;
  instrumentText: string;
  instrumentMuted: string;
  /** What needs attention: a warning, a pause. */
  alert: string;
}

const shared = {
  accent: brandAction.background,
  onAccent: brandAction.foreground,
  heartRateIcon: '#E34C5C',
  instrument: '#202829',
  instrumentText: '#F4F6F1',
  instrumentMuted: '#BDC7C0',
};

const dark = {
  ...shared,
  surface: '#171C1D',
  surfaceRaised: '#242A2B',
  surfaceSunken: '#111617',
  text: '#F4F6F1',
  textSubtle: '#B0BAB6',
  hairline: '#FFFFFF24',
  accentSoft: '#B6FF2E20',
  accentText: '#B6FF2E',
  alert: '#F2C66D',
};

const light = {
  ...shared,
  surface: '#ECEFEA',
  surfaceRaised: '#F4F6F1',
  surfaceSunken: '#E0E5DF',
  text: '#202829',
  textSubtle: '#59655E',
  hairline: '#26332D26',
  accentSoft: '#B6FF2E45',
  accentText: '#3C5715',
  alert: '#8C5400',
};

/** The app's theme in the colours of the recorder. */
export function useRecorderTheme(): RecorderTheme {
  const theme = useXeltoTheme();
  return useMemo(() => ({ ...theme, ...(theme.name === 'dark' ? dark : light) }), [theme]);
}
