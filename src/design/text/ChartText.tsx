import { Children, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { languages } from '#/locale/languages';
import { getLocale } from '#/locale/translate';
import { DataSvgText, type DataSvgTextProps } from './DataSvgText';
import { DataText, type DataTextProps } from './DataText';
import { workoutDigits } from './digits';

const chartDigits = (children: ReactNode): ReactNode =>
  Children.map(children, (child) =>
    typeof child === 'string' || typeof child === 'number' ? workoutDigits(child) : child,
  );

/** Arabic letters are in the text font, in the weight that was asked for. */
function chartFont(family: unknown = '', weight: unknown = '') {
  if (languages[getLocale()].letters === 'latin') return undefined;
  const bold = /bold|black|heavy/i.test(`${family} ${weight}`) || Number(weight) >= 600;
  return {
    fontFamily: bold ? 'IRANSansX-Bold' : 'IRANSansX-Medium',
    fontWeight: 'normal',
  } as const;
}

export function ChartText({ children, style, ...text }: DataTextProps) {
  const { fontFamily, fontWeight } = StyleSheet.flatten(style) ?? {};
  const weight = text.bold ? 'bold' : fontWeight;
  return (
    <DataText {...text} style={[style, chartFont(fontFamily, weight)]}>
      {chartDigits(children)}
    </DataText>
  );
}

export function ChartSvgText({ children, ...text }: DataSvgTextProps) {
  return (
    <DataSvgText {...text} {...chartFont(text.fontFamily, text.fontWeight)}>
      {chartDigits(children)}
    </DataSvgText>
  );
}
