import { Children, type ComponentProps } from 'react';
import { Platform, StyleSheet, type TextStyle } from 'react-native';
import { Text as SvgText, TSpan } from 'react-native-svg';
import { asciiDataDigits, isCalendarLabel, persianDateDigits } from '#/locale/digits';
import { usesJalali } from '#/locale/translate';
import { drawnPieces } from '#/platform/drawnPieces';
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

const plain = { fontWeight: 'normal', fontStyle: 'normal' } as const;
const number = { fontFamily: numberFontFamily(), ...plain };

/**
 * Android draws letter by letter, and measures right-to-left words in a row that runs backwards: neighbours must
 * have no say there.
 */
const apart = { fontFeatureSettings: "'rlig' 0, 'liga' 0, 'calt' 0, 'kern' 0" };

/** What DataText does for labels, inside drawings. */
export function DataSvgText({ children, ...text }: DataSvgTextProps) {
  const parts = Children.toArray(children);
  if (parts.some((part) => typeof part !== 'string' && typeof part !== 'number')) {
    return <SvgText {...text}>{children}</SvgText>;
  }
  const joined = asciiDataDigits(withoutOverrides(parts.join('')));
  const date = isCalendarLabel(joined);
  const whole = !date && isDataText(joined);
  const font = whole
    ? number
    : { fontFamily: bodyFontFamily(text.fontFamily ?? StyleSheet.flatten(text.style)?.fontFamily) };
  const written = date
    ? keepDashedDates(usesJalali() ? persianDateDigits(joined) : joined)
    : joined;
  const rightToLeft = isRightToLeft(joined) || isArabicDate(joined);
  const android = Platform.OS === 'android' && { ...plain, ...(rightToLeft && apart) };
  const pieces = date || whole ? [{ at: 0, text: written, run: false }] : cutRuns(written);
  return (
    <SvgText {...text} {...font} {...android}>
      {drawnPieces(pieces, rightToLeft).map((piece) =>
        piece.run ? (
          <TSpan key={piece.at} {...number}>
            {piece.text}
          </TSpan>
        ) : (
          piece.text
        ),
      )}
    </SvgText>
  );
}
