/*
 * Supplies style values that don't follow the theme: a table of colours, text and centring styles
 * made through createLocaleStyles, and a bottom offset measured from the window. The offset is
 * worked out once, when the module loads: a window 800 high gives 128.
 */
import { Dimensions } from 'react-native';
import { createLocaleStyles } from '#/locale/translate';
import { numberFontFamily } from './tokens';

/** Named colours that stay the same in both themes. */
export const colors = {
  textBlack: '#1E1E1E',
  backGray: '#666f76',
  PrimaryPink: '#DF2063',
  backback: '#f1f4f9',
  textLessBlack: '#98a7b9',
  greenCheck: '#00c48c',
  redError: '#ff0000',
  errorRed: '#ff0000',
  textInputGray: '#f1f4f9',
  textInputBlack: '#616161',
  PrimaryScreenBackgroundColor: '#FEFFFF',
  primaryBlue: '#015592',
  primaryTeal: '#007a7a',
  primaryPurple: '#910f92',
  primaryBlack: '#000000',
  primaryWhite: '#ffffff',
  shadowBlack: '#00000081',
  shadowBlackSemiTransparent: '#00000047',
  shadowBlackVeryTransparent: '#00000011',
  textGray: '#929292',
  textDarkGray: '#4d4d4d',
  textLinkBlue: '#1371bc',
  backgroundMediumGray: '#cccccc',
  calendarGreen: '#81b65f',
  calendarYellow: '#ebc446',
  calendarRed: '#dd503c',
  calendarBlue: '#4bcffa',
  calendarBlueTransparent: '#4bcffa66',
  calendarIconGray: '#808e9b',
  warningOrange: '#ffa500',
  successGreen: '#32cd32',
  dividerGray: '#ccccccb2',
  darkBlue: '#3c6f92',
} as const;

/**
 * The three entries ending in Number come out alike, because numberFontFamily returns one font
 * whatever family it is given; the weight in the argument doesn't reach the result.
 */
export const font = createLocaleStyles(() => {
  // Both properties travel together, so a text style from here also replaces a background colour
  // set earlier in a style array.
  const family = (fontFamily: string) => ({ fontFamily, backgroundColor: 'transparent' });
  return {
    fontLight: family('IRANSansX-Light'),
    fontLightNumber: family(numberFontFamily('IRANSansX-Light')),
    font: family('IRANSansX-Medium'),
    fontNumber: family(numberFontFamily('IRANSansX-Medium')),
    fontBold: family('IRANSansX-Bold'),
    fontBoldNumber: family(numberFontFamily('IRANSansX-Bold')),
    center: { alignItems: 'center' as const, justifyContent: 'center' as const },
  };
});

/** The tab bar floats over the screen: scrolling content ends with this much empty space. */
export const TAB_BAR_BOTTOM_OFFSET = Dimensions.get('window').height * 0.16;
