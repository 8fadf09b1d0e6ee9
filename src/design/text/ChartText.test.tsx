/*
 * Checks which font chart labels get from the script of their words, in plain text and in
 * drawings, and how drawings mark right-to-left labels.
 */
import { cleanup, render } from '@testing-library/react';
import Svg from 'react-native-svg';
import { afterEach, expect, test } from 'vitest';
import { setRuntimeLocale } from '#/locale/translate';
import { NUMBER_FONT } from '#/platform/fonts';
import { ChartText } from './ChartText';
import { DataSvgText } from './DataSvgText';

afterEach(() => {
  cleanup();
  setRuntimeLocale('fa');
});

test('charts in Persian and Arabic use the text font in the weight asked for', () => {
  const font = (fontWeight: '500' | '600') => {
    const style = { fontFamily: 'Georgia', fontWeight };
    const { container } = render(<ChartText style={style}>{['توان ', 58]}</ChartText>);
    return getComputedStyle(container.firstElementChild as Element).fontFamily;
  };
  // The family asked for gives way, and the weight is expressed by the font's name: 500 takes
  // Medium, 600 takes Bold.
  expect([font('500'), font('600')]).toEqual(['IRANSansX-Medium', 'IRANSansX-Bold']);
});

test('drawings set numbers and Latin words in the number font', () => {
  const { container } = render(
    <Svg>
      <DataSvgText>{['\u202EFTP ', 250, ' W']}</DataSvgText>
      <DataSvgText>{['توان ', 58, ' W']}</DataSvgText>
      <DataSvgText>{['31\u200F/12\u200F/2026']}</DataSvgText>
      <DataSvgText>{['13 خرداد']}</DataSvgText>
    </Svg>,
  );
  const [latin, persian, arabicDate, persianDate] = container.querySelectorAll('text');
  expect(latin?.style.fontFamily).toBe(NUMBER_FONT);
  // The leading direction override, U+202E, is gone from the drawn text.
  expect(latin?.textContent).toBe('FTP 250 W');
  expect(persian?.style.fontFamily).toBe('IRANSansX-Medium');
  const runs = [...(persian?.querySelectorAll('tspan') ?? [])];
  // Only the number and the Latin word get runs of their own; the Persian word stays directly in
  // the text element.
  expect(runs.map((run) => run.textContent)).toEqual(['58', 'W']);
  // U+202B and U+202C enclose the whole label, so that it is laid out from right to left.
  expect(arabicDate?.textContent).toBe('\u202B31\u200F/12\u200F/2026\u202C');
  // Here 13 also turns into Persian digits, while the date above keeps its own.
  expect(persianDate?.textContent).toBe('\u202B۱۳ خرداد\u202C');
});
