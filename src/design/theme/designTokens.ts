import { graphite, type XeltoTheme } from './tokens';

export const dsColors = {
  pink50: '#FFF1F6',
  pink100: '#FFD9E6',
  pink400: '#EA4782',
  pink500: '#DF2063',
  pink600: '#BE1553',
  pink700: '#930F3F',
  green300: '#6AD89D',
  green400: '#3CC67D',
  green500: '#1FAE63',
  green600: '#148C4E',
  lime400: '#D6FF5C',
  lime500: '#BDFF00',
  lime600: '#9AD600',
  ember400: '#FF8A65',
  ember500: '#FF6B3D',
  surface0: '#E8ECF2',
  surface1: '#EEF1F6',
  surface2: '#F3F5F9',
  surfaceSunken: '#DDE2EB',
  surfaceInk: '#FFFFFF',
  surface0Dark: graphite.canvas,
  surface1Dark: graphite.surface,
  surfaceSunkenDark: graphite.sunken,
  fg1: '#1A1F2B',
  fg2: '#3A4254',
  fg3: '#6B7282',
  fg4: '#9AA1B1',
  fg1Dark: graphite.text,
  fg2Dark: graphite.muted,
  fg3Dark: graphite.subtle,
  fg4Dark: graphite.disabled,
} as const;

const thirds = [0, 0.55, 1] as const;

export const dsGradients = {
  primary: { colors: [dsColors.pink400, dsColors.pink500, dsColors.pink700], stops: thirds },
  secondary: { colors: [dsColors.lime400, dsColors.lime500, dsColors.lime600], stops: thirds },
  danger: { colors: [dsColors.ember400, dsColors.ember500, '#D94F22'], stops: thirds },
} as const;

export const dsRadii = { r2: 10, r3: 14, r4: 20, pill: 999 } as const;

/** Steps of four points. */
export const dsSpacing = {
  1: 4,
  2: 8,
  3: 12,
  4: 16,
  5: 20,
  6: 24,
  8: 32,
  10: 40,
  12: 48,
  16: 64,
} as const;

export const dsControlMetrics = { minTouchTarget: dsSpacing[12] } as const;
export const dsIndicatorMetrics = { categoryDotSize: dsSpacing[2] } as const;

export const brandAction = { background: '#B6FF2E', foreground: '#202020' } as const;
export const mutedAction = {
  colors: ['#E3E7C8', '#D6DDB3', '#C9D29D'],
  foreground: '#303624',
} as const;

interface ActionColors {
  colors: string[];
  foreground: string;
}

export function filledAction(_theme: XeltoTheme, variant: string): ActionColors {
  const { lime400, lime500, lime600, green300, green400, green500, ember400, ember500 } = dsColors;
  switch (variant) {
    case 'muted':
      return { colors: [...mutedAction.colors], foreground: mutedAction.foreground };
    case 'primary':
      return {
        colors: Array(3).fill(brandAction.background),
        foreground: brandAction.foreground,
      };
    case 'secondary':
      return { colors: [lime400, lime500, lime600], foreground: dsColors.fg1 };
    case 'green':
      return { colors: [green300, green400, green500], foreground: dsColors.fg1 };
    default:
      return { colors: [ember400, ember500, ember500], foreground: dsColors.fg1 };
  }
}

export const glassMaterial = {
  blur: 22,
  androidBlurRadius: 25,
  colors: [graphite.glass, graphite.glassEnd],
  highlight: '#FFFFFF1F',
  /** Over the blur of dark glass: words stay readable in front of the crystals. */
  density: '#202224B3',
  smokeScrim: 'rgba(18,24,23,0.34)',
  /** Browsers only. */
  saturation: 0.7,
  matte: {
    blur: 40,
    darkFill: '#FFFFFF0A',
    lightFill: '#FFFFFF8A',
    darkHighlight: '#FFFFFF3D',
    lightHighlight: '#FFFFFFCC',
  },
  frost: {
    blur: 14,
    colors: ['#FFFFFF14', '#FFFFFF08'],
    scrim: 'rgba(18,24,23,0.12)',
    border: '#FFFFFF30',
    highlight: '#FFFFFF26',
  },
} as const;

export const frostedGlassMaterial = {
  blur: 16,
  radius: 16,
  darkFill: '#3535358C',
  lightFill: '#FFFFFF8C',
  darkBorder: '#F5F5F51F',
  lightBorder: '#2020201F',
  /** Where a diagonal sheen begins; it fades to nothing. */
  sheen: '#F5F5F51A',
  /** Browsers only. */
  saturation: 1.15,
  clear: {
    lightFill: '#FFFFFF24',
    darkFill: '#222B2B24',
    lightBorder: '#FFFFFFAD',
    darkBorder: '#FFFFFF4D',
    sheen: '#FFFFFF38',
  },
} as const;

export const softActivityCard = {
  dark: {
    border: '#FFFFFF0D',
    shadowColor: '#000000',
    shadowOpacity: 0.16,
    shadowRadius: 14,
    shadowOffset: { width: 0, height: 4 },
    webShadow: '0 4px 24px rgba(0,0,0,0.16)',
  },
  light: {
    shadowColor: '#202830',
    shadowOpacity: 0.14,
    shadowRadius: 3,
    shadowOffset: { width: 0, height: 2 },
    webShadow: '0 2px 6px rgba(32,40,48,0.14), 0 1px 2px rgba(32,40,48,0.06)',
  },
} as const;
