/*
 * Defines the raw colours, the two themes made from them, and the spacing, radii, fonts and text
 * styles that go with them. Components are meant to read colours through a theme object, whose
 * keys are the same in light and dark, so a switch only swaps the object. The dark theme takes
 * most of its values from graphite, the light one writes its own. textStyle joins the two sides: a
 * type style from the table with a colour from the theme.
 */
import { createLocaleStyles } from '#/locale/translate';
import { NUMBER_FONT } from '#/platform/fonts';

export type ThemeName = 'light' | 'dark';

/** The dark palette: the dark theme and the dark side of every other palette come from it. */
export const graphite = {
  canvas: '#2B2B2B',
  surface: '#353535',
  raised: '#3E3E3E',
  sunken: '#232323',
  ink: '#454545',
  text: '#F6F8F4',
  muted: '#DCE3D7',
  subtle: '#CBD5C5',
  disabled: '#8A9485',
  accent: '#98D93F',
  accentHover: '#A6E053',
  accentText: '#B8E87F',
  negative: '#FF9B9B',
  control: '#DCE8D412',
  onAccent: '#233711',
  accentSoft: '#98D93F22',
  accentBorder: '#98D93F40',
  secondary: '#98D93F24',
  secondaryHover: '#98D93F33',
  secondaryPressed: '#98D93F42',
  border: '#D7E8C933',
  hairline: '#D7E8C921',
  glassBorder: '#E5E5E55C',
  glass: '#E0E0E026',
  glassEnd: '#B9B9B917',
  chrome: '#2D2D2D85',
  segmentedTrack: '#FFFFFF08',
  insetGlass: '#15151530',
} as const;

/**
 * The number is the shade: within a hue, a higher one is darker. The themes pick by ground, for
 * example green 700 for success text on light and green 400 on dark.
 */
export const xeltoColors = {
  pink: { 400: '#EA4782', 500: '#DF2063', 600: '#BE1553' },
  green: { 400: '#3CC67D', 500: '#1FAE63', 600: '#148C4E', 700: '#0E6C3B' },
  cyan: { 400: '#58E0D4', 500: '#29D4C6' },
  gold: { 400: '#F8C968', 500: '#F5B740' },
  ember: { 400: '#FF8A65', 500: '#FF6B3D' },
  blue: { 400: '#5BA3F5', 500: '#2C7BD4' },
} as const;

/**
 * The contract both themes fulfil; a key added here must be given in each of them. Several values
 * carry alpha as two further digits, such as the dark hairline #D7E8C921, and withAlpha returns
 * undefined for those.
 */
export interface XeltoTheme {
  name: ThemeName;
  /** The background of a screen; raised cards and sunken wells stand out from it. */
  surface: string;
  /**
   * Lighter than the surface in both themes, as the sunken tone is darker: #353535, #2B2B2B and
   * #232323 in the dark one.
   */
  surfaceRaised: string;
  surfaceSunken: string;
  ink: string;
  text: string;
  /**
   * Text fades in steps from text through textMuted and textSubtle to textDisabled, moving closer
   * to the surface each time.
   */
  textMuted: string;
  textSubtle: string;
  textDisabled: string;
  errorText: string;
  successText: string;
  inverseText: string;
  highlightShadow: string;
  /**
   * The shadow colour that neumorphicShadow uses: a light grey in the light theme, black in the
   * dark one.
   */
  depthShadow: string;
  hairline: string;
  focus: string;
  accent: string;
  accentHover: string;
  chrome: string;
  /**
   * For words in the accent colour. It equals accent in the light theme, but is a paler green in
   * the dark one.
   */
  accentText: string;
  /**
   * For what lies on a fill of accent: white on the light theme's near-black, dark green on the
   * dark theme's lime.
   */
  onAccent: string;
  accentSoft: string;
  accentBorder: string;
  control: string;
  segmentedTrack: string;
  /**
   * Opaque in the light theme and equal to surfaceSunken there; translucent in the dark one, so
   * what lies behind shows through.
   */
  insetGlass: string;
  /**
   * Nearly opaque in the light theme (F0 is 240 of 255, about 94%), but only about 15% in the dark
   * one (26 is 38 of 255).
   */
  glass: string;
  glassBorder: string;
  fontRegular: string;
  fontBold: string;
}

/**
 * Spread into both themes, so changing a family here changes it in light, dark and xeltoFonts at
 * once.
 */
const bodyFonts = { fontRegular: 'IRANSansX-Medium', fontBold: 'IRANSansX-Bold' };

/**
 * The Record type makes the compiler demand an entry for each ThemeName, so looking one up by name
 * can't miss.
 */
export const xeltoThemes: Record<ThemeName, XeltoTheme> = {
  light: {
    name: 'light',
    surface: '#F1F1F1',
    surfaceRaised: '#FFFFFF',
    surfaceSunken: '#E7E7E7',
    ink: '#FFFFFF',
    text: '#202020',
    textMuted: '#404040',
    textSubtle: '#666666',
    textDisabled: '#9AA1B1',
    errorText: '#B42318',
    successText: xeltoColors.green[700],
    inverseText: '#FFFFFF',
    highlightShadow: '#FFFFFF',
    depthShadow: '#C2C2C2',
    hairline: '#E3E3E3',
    focus: '#303030',
    accent: '#303030',
    accentHover: '#202020',
    chrome: '#F1F1F1',
    accentText: '#303030',
    onAccent: '#FFFFFF',
    accentSoft: '#E5E5E5',
    accentBorder: '#999999',
    control: '#E7E7E7',
    segmentedTrack: '#E7E7E7',
    insetGlass: '#E7E7E7',
    glass: '#FFFFFFF0',
    glassBorder: '#20202026',
    ...bodyFonts,
  },
  dark: {
    name: 'dark',
    surface: graphite.canvas,
    surfaceRaised: graphite.surface,
    surfaceSunken: graphite.sunken,
    ink: graphite.ink,
    text: graphite.text,
    textMuted: graphite.muted,
    textSubtle: graphite.subtle,
    textDisabled: graphite.disabled,
    errorText: graphite.negative,
    successText: xeltoColors.green[400],
    inverseText: '#FFFFFF',
    highlightShadow: '#FFFFFF',
    depthShadow: '#000000',
    hairline: graphite.hairline,
    focus: '#98D93F99',
    accent: graphite.accent,
    accentHover: graphite.accentHover,
    chrome: graphite.chrome,
    accentText: graphite.accentText,
    onAccent: graphite.onAccent,
    accentSoft: graphite.accentSoft,
    accentBorder: graphite.accentBorder,
    control: graphite.control,
    segmentedTrack: graphite.segmentedTrack,
    insetGlass: graphite.insetGlass,
    glass: graphite.glass,
    glassBorder: graphite.glassBorder,
    ...bodyFonts,
  },
};

export const xeltoSpacing = { xs: 8, sm: 12, md: 16, lg: 20 } as const;
/**
 * The pill radius is far beyond half the height of usual controls, which rounds their ends fully.
 */
export const xeltoRadii = { lg: 20, card: 20, tile: 28, pill: 999 } as const;

/** Numbers and Latin words have one font, whatever text and language they stand in. */
export function numberFontFamily(_textFamily?: string, _locale?: string): string {
  // Both parameters are unused, so the result is the same with or without them.
  return NUMBER_FONT;
}

/**
 * The two number entries are equal, since the weight passed in has no influence.
 */
export const xeltoFonts = {
  regular: bodyFonts.fontRegular,
  bold: bodyFonts.fontBold,
  number: numberFontFamily(bodyFonts.fontRegular),
  numberBold: numberFontFamily(bodyFonts.fontBold),
};

export const xeltoType = createLocaleStyles(() => ({
  label: {
    fontFamily: xeltoFonts.bold,
    fontSize: 11,
    letterSpacing: 1.2,
    textTransform: 'uppercase' as const,
  },
  body: { fontFamily: xeltoFonts.regular, fontSize: 15, lineHeight: 22 },
  small: { fontFamily: xeltoFonts.regular, fontSize: 13, lineHeight: 18 },
  title: { fontFamily: xeltoFonts.bold, fontSize: 18, lineHeight: 23 },
}));

/**
 * Returns a style array with the colour last, so it wins over one in the type style. In the dark
 * theme 'label' gets #CBD5C5 and 'title' gets #F6F8F4.
 */
export function textStyle(theme: XeltoTheme, style: keyof typeof xeltoType = 'body') {
  const quiet = style === 'label' || style === 'small';
  return [xeltoType[style], { color: quiet ? theme.textSubtle : theme.text }];
}
