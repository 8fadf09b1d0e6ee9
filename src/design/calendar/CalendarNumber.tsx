import { usesJalali } from '#/locale/translate';
import { DataText, type DataTextProps } from '../text/DataText';
import { calendarDigits } from '../text/digits';

interface CalendarNumberProps extends Omit<DataTextProps, 'children' | 'calendar'> {
  children: string | number;
}

/**
 * A day or a year: Persian digits in Persian, the number font elsewhere. Its cells can't grow, so
 * it follows the system's text size only a little way.
 */
export const CalendarNumber = ({ children, ...text }: CalendarNumberProps) => (
  <DataText maxFontSizeMultiplier={1.2} {...text} calendar={usesJalali()}>
    {calendarDigits(children)}
  </DataText>
);
