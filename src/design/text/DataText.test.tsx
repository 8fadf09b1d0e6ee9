import { act, cleanup, render } from '@testing-library/react';
import type { ReactNode } from 'react';
import { PixelRatio, Platform } from 'react-native';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { type LocaleCode, setRuntimeLocale } from '#/locale/translate';
import { NUMBER_FONT } from '#/platform/fonts';
import { applyThemePreference } from '../theme/preference';
import { xeltoThemes } from '../theme/tokens';
import { ChartText } from './ChartText';
import { DataText, type DataTextProps } from './DataText';

afterEach(() => {
  cleanup();
  setRuntimeLocale('fa');
});

const MARKS = /[\u200E\u200F]/g;
const fontOf = (element: Element) => getComputedStyle(element).fontFamily;

/** The text as drawn, its parts in the number font in brackets. */
function drawn(children: ReactNode, props?: DataTextProps): string {
  const { container } = render(<DataText {...props}>{children}</DataText>);
  const outer = container.firstElementChild as Element;
  const text = [...outer.childNodes]
    .map((node) => {
      const run = node instanceof Element && fontOf(node) === NUMBER_FONT;
      return run ? `[${node.textContent}]` : node.textContent;
    })
    .join('');
  return (fontOf(outer) === NUMBER_FONT ? `[${text}]` : text).replace(MARKS, '');
}

test.each<[text: ReactNode, shown: string]>([
  [0, '[0]'],
  ['5.2 km', '[5.2 km]'],
  ['+', '[+]'],
  ['‎12٪‎', '[12٪]'],
  ['\u202E12 km', '[12 km]'],
  ['نیم\u200Cساعت \u202D12', 'نیم\u200Cساعت [12]'],
  [Number.NaN, '—'],
  ['', ''],
  ['۱۲ کیلومتر', '[12] کیلومتر'],
  ['FTP ۲۵۰ وات', '[FTP] [250] وات'],
  ['میانگین 1,234.5 و −3 تا 12:30', 'میانگین [1,234.5] و [−3] تا [12:30]'],
  ['بازه 10-12', 'بازه [10][-12]'],
  [['وزن ', 72, ' kg'], 'وزن [72] [kg]'],
  ['31\u200F/12\u200F/2026', '[31]/[12]/[2026]'],
  ['۱۴۰۲/۰۵/۰۱', '۱۴۰۲/۰۵/۰۱'],
  ['12 فروردین', '۱۲ فروردین'],
])('draws %j as %j', (text, shown) => {
  expect(drawn(text)).toBe(shown);
});

test.each<[locale: LocaleCode, number: string, date: string]>([
  ['fa', '۱۲', '۱۴۰۲/۰۵/۰۱'],
  ['ar', '12', '1402/05/01'],
  ['en', '12', '1402/05/01'],
])('writes dates in %s as its readers do', (locale, number, date) => {
  setRuntimeLocale(locale);
  expect(drawn(12, { calendar: true })).toBe(number);
  expect(drawn('1402/05/01')).toBe(date);
});

test('a date among sentences makes no date of their numbers', () => {
  const prose = (text: string) => drawn(text, { prose: true });
  expect(prose('از ۱۲ مهر ۱۴۰۳ تا 2025-03-21 تعادل -12 بود')).toBe(
    'از ۱۲ مهر ۱۴۰۳ تا ۲۰۲۵-۰۳-۲۱ تعادل [-12] بود',
  );
  expect(prose('در مهر 245 وات')).toBe('در مهر [245] وات');
  setRuntimeLocale('en');
  expect(prose('On 2025-03-21, 12 W')).toBe('[On 2025-03-21, 12 W]');
});

test('a sentence keeps its direction behind a Latin word, and a number its unit', () => {
  const text = (children: ReactNode) =>
    render(<DataText>{children}</DataText>).container.textContent;
  expect(text('FTP برابر ۲۴۵ وات')).toBe('\u200FFTP برابر 245 وات');
  expect(text(['وزن ', 72.5, ' kg'])).toBe('وزن \u200E72.5 kg');
  expect(text([Number.NaN, ' kg'])).toBe('— kg');
  expect(text('از 2026-03-05 به بعد')).toBe('از \u200E۲۰۲۶-۰۳-۰۵ به بعد');
  expect(text('2026-03-05 آغاز')).toBe('\u200F\u200E۲۰۲۶-۰۳-۰۵ آغاز');
  expect(text('Ride 🚴‍♀️ uphill')).toBe('Ride 🚴‍♀️ uphill');
  setRuntimeLocale('en');
  expect(text('Coach سارا')).toBe('Coach سارا');
  expect(text('سارا · Bike, easy')).toBe('\u200Eسارا · Bike, easy');
  expect(text('تور البرز · 2027-04-23')).toBe('\u200Eتور البرز · \u200E2027-04-23');
  expect(text('2. بخش اصلی')).toBe('\u200E2. بخش اصلی');
  const marked = '\u200Eتور البرز\u200E · \u200EA';
  expect(text(marked)).toContain(marked);
  expect(text('سارا محمدی (FTP)')).toBe('سارا محمدی (FTP)');
  const name = 'سارا';
  expect(text([<DataText key="name">{name}</DataText>, ' trained most'])).toBe(
    '\u200Eسارا trained most',
  );
});

test.each<[LocaleCode, side: string]>([
  ['fa', 'right'],
  ['en', 'left'],
])('in %s a text begins on the %s, and one inside it follows it', (locale, side) => {
  setRuntimeLocale(locale);
  const [word, watch] = ['ساعت ', 'Garmin'];
  const sides = (textAlign?: 'center') => {
    const { container } = render(
      <DataText style={{ textAlign }}>
        {word}
        <DataText>{watch}</DataText>
      </DataText>,
    );
    const outer = container.firstElementChild as Element;
    return [outer, outer.lastElementChild as Element].map(
      (text) => getComputedStyle(text).textAlign,
    );
  };
  expect(sides()).toEqual([side, side]);
  expect(sides('center')).toEqual(['center', 'center']);
});

function playSystem(played: 'ios' | 'android') {
  const system = Platform.OS;
  Platform.OS = played as typeof system;
  onTestFinished(() => {
    Platform.OS = system;
  });
}

/** Where it fits a text to its room, Android draws 37 pixels as 32, 33 as 29 or 30, and 32 on the densest as 28. */
test.each<[size: number, density: number, letters: number, pixels: number, props?: DataTextProps]>([
  [14, 2.625, 1, 36],
  [11, 3, 1, 32],
  [9, 3.5, 1, 33],
  [13, 3, 1, 39],
  [12, 2.75, 2, 32, { allowFontScaling: false }],
  [10, 2.5, 2, 32, { maxFontSizeMultiplier: 1.3 }],
])('Android keeps a fitted text of %d at density %d and letters %d', (...row) => {
  const [fontSize, density, letters, pixels, props] = row;
  playSystem('android');
  vi.spyOn(PixelRatio, 'get').mockReturnValue(density);
  vi.spyOn(PixelRatio, 'getFontScale').mockReturnValue(letters);
  const sizeOf = (fitted: boolean) => {
    const text = { ...props, style: { fontSize }, children: '۱۲ km' };
    const { container } = render(<DataText {...text} adjustsFontSizeToFit={fitted} />);
    return Number.parseFloat(getComputedStyle(container.firstElementChild as Element).fontSize);
  };
  const growth = props ? (props.maxFontSizeMultiplier ?? 1) : letters;
  expect(Math.ceil(sizeOf(true) * density * growth)).toBe(pixels);
  expect(sizeOf(false)).toBe(fontSize);
});

test('on iPhones words are as tall as their line, and numbers keep a low one', () => {
  playSystem('ios');
  const lineOf = (text: string, lineHeight?: number) => {
    const { container } = render(<DataText style={{ fontSize: 50, lineHeight }}>{text}</DataText>);
    return getComputedStyle(container.firstElementChild as Element).lineHeight;
  };
  expect(lineOf('آهنگ گام', 60)).toBe('71.3px');
  expect(lineOf('آهنگ گام', 80)).toBe('80px');
  expect(lineOf('آهنگ گام')).toBe(lineOf('90'));
  expect(lineOf('90 rpm', 60)).toBe('60px');
});

test('keeps an icon font for icons only, and no font but the own ones for texts', () => {
  const family = (text: string, fontFamily: string) => {
    const { container } = render(<DataText style={{ fontFamily }}>{text}</DataText>);
    return fontOf(container.firstElementChild as Element);
  };
  expect(family('\uE001', 'SomeIcons')).toBe('SomeIcons');
  expect(family('متن', 'SomeIcons')).toBe('IRANSansX-Medium');
  expect(family('متن', 'IRANSansX-Bold')).toBe('IRANSansX-Bold');
});

test('a text of a kind follows the theme by itself, and its own style counts for more', () => {
  onTestFinished(() => void applyThemePreference('dark'));
  const word = 'سلام';
  const { container } = render(
    <>
      <DataText kind="small" tone="muted" bold>
        {word}
      </DataText>
      <ChartText kind="small" bold style={{ fontSize: 20 }}>
        {word}
      </ChartText>
      <DataText style={{ color: xeltoThemes.dark.textMuted }}>{word}</DataText>
      <DataText style={{ color: xeltoThemes.light.textMuted }}>{word}</DataText>
    </>,
  );
  const looks = () =>
    [...container.children].map((text) => {
      const { fontSize, lineHeight, fontFamily, color } = getComputedStyle(text);
      return { size: `${fontSize} ${lineHeight} ${fontFamily}`, color };
    });
  const [muted, chart, dark] = looks();
  expect(muted).toEqual({ size: '12px 19px IRANSansX-Bold', color: dark?.color });
  expect(chart?.size).toBe('20px 19px IRANSansX-Bold');
  act(() => void applyThemePreference('light'));
  const [changed, , , light] = looks();
  expect(changed?.color).toBe(light?.color);
});
