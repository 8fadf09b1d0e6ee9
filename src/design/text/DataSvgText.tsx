import { Children, type ComponentProps } from 'react';
import { Platform, StyleSheet, type TextStyle } from 'react-native';
import { Text as SvgText, TSpan } from 'react-native-svg';
import { asciiDataDigits, isCalendarLabel, persianDateDigits } from '#/locale/digits';
import { getLocale } from '#/locale/translate';
import { numberFontFamily } from '../theme/tokens';
import { bodyFontFamily } from './DataText';
import {
  cutRuns,
  isArabicDate,
  isDataText,
  isRightToLeft,
  keepDashedDates,
  withoutOverrides,
} from './dataRuns';

export type DataSvgTextProps = ComponentProps<typeof SvgText> & { style?: TextStyle };

const number = {
  fontFamily: numberFontFamily(),
  fontWeight: 'normal',
  fontStyle: 'normal',
} as const;

/** What DataText does for labels, inside drawings. */
export function DataSvgText({ children, ...text }: DataSvgTextProps) {
  const parts = Children.toArray(children);
  if (parts.some((part) => typeof part !== 'string' && typeof part !== 'number')) {
    return <SvgText {...text}>{children}</SvgText>;
  }
  const joined = asciiDataDigits(withoutOverrides(parts.join('')));
  const date = isCalendarLabel(joined);
  // Drawings run left to right, whatever they say: browsers are told where a text doesn't.
  const embedded = Platform.OS === 'web' && (isRightToLeft(joined) || isArabicDate(joined));
  const embed = (whole: string) => (embedded ? `\u202B${whole}\u202C` : whole);
  if (!date && isDataText(joined)) {
    return (
      <SvgText {...text} {...number}>
        {embed(joined)}
      </SvgText>
    );
  }
  const family = text.fontFamily ?? StyleSheet.flatten(text.style)?.fontFamily;
  const body = {
    fontFamily: bodyFontFamily(family),
    ...(Platform.OS === 'android' && ({ fontWeight: 'normal', fontStyle: 'normal' } as const)),
  };
  if (date) {
    return (
      <SvgText {...text} {...body}>
        {embed(keepDashedDates(getLocale() === 'fa' ? persianDateDigits(joined) : joined))}
      </SvgText>
    );
  }
  return (
    <SvgText {...text} {...body}>
      {embedded && '\u202B'}
      {cutRuns(joined).map((piece) =>
        piece.run ? (
          <TSpan key={piece.at} {...number}>
            {piece.text}
          </TSpan>
        ) : (
          piece.text
        ),
      )}
      {embedded && '\u202C'}
    </SvgText>
  );
}
