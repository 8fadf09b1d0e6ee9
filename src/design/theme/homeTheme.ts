import { Platform, type ViewStyle } from 'react-native';
import { shadow } from './shadow';
import { graphite, type ThemeName } from './tokens';
import { wordTone } from './wordTone';

type HomeShadow = 'raised' | 'raisedInner' | 'inset' | 'insetInner' | 'btnInner';

/** Android casts one shadow for a raised card; a well has an outline there instead. */
function homeShadows(
  dark: string,
  light: string,
  outline: string,
  opacity: Record<HomeShadow, number>,
): Record<HomeShadow, ViewStyle> {
  const cast = (name: HomeShadow, color: string, at: number, radius: number, elevation?: number) =>
    shadow({ color, x: at, y: at, opacity: opacity[name], radius, elevation });
  return {
    raised: cast('raised', dark, 4, 7, 8),
    raisedInner: cast('raisedInner', light, -4, 7),
    inset: cast('inset', dark, 2, 5),
    insetInner:
      Platform.OS === 'android'
        ? { borderWidth: 1, borderColor: outline }
        : cast('insetInner', light, -2, 4),
    btnInner: cast('btnInner', light, -3, 5),
  };
}

const metricColors = { cyan: '#29D4C6', gold: '#F5B740', ember: '#FF8A65' };

const light = {
  bg: '#E8ECF2',
  card: '#EEF1F6',
  well: '#DDE2EB',
  /** Text from the strongest tone to the faintest. */
  t1: '#1A1F2B',
  t2: '#1A1F2B',
  t3: wordTone({ name: 'light' }, '#6B7282', { deep: true }),
  t4: wordTone({ name: 'light' }, '#626B7C', { deep: true }),
  t5: '#C0C8D6',
  onAccent: '#FFFFFF',
  pink: '#EA4782',
  pinkDeep: '#BE1553',
  green: '#3CC67D',
  ...metricColors,
  ...homeShadows('rgba(163,177,198,1)', '#FFFFFF', 'rgba(163,177,198,0.2)', {
    raised: 0.55,
    raisedInner: 0.9,
    inset: 0.45,
    insetInner: 0.95,
    btnInner: 0.9,
  }),
};

type HomeTheme = typeof light;

export const HOME_THEME: Record<ThemeName, HomeTheme> = {
  light,
  dark: {
    bg: 'transparent',
    card: graphite.glass,
    well: graphite.sunken,
    t1: graphite.text,
    t2: graphite.muted,
    t3: graphite.subtle,
    t4: graphite.subtle,
    t5: graphite.disabled,
    onAccent: graphite.onAccent,
    pink: graphite.accent,
    pinkDeep: graphite.accent,
    green: '#C0E6BA',
    ...metricColors,
    ...homeShadows('#000000', graphite.raised, graphite.hairline, {
      raised: 0.62,
      raisedInner: 0.26,
      inset: 0.55,
      insetInner: 0.2,
      btnInner: 0.28,
    }),
  },
};
