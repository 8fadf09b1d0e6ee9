import { cleanup, render } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Platform } from 'react-native';
import { afterEach, expect, onTestFinished, test } from 'vitest';
import { type LocaleCode, setRuntimeLocale } from '#/locale/translate';
import { NUMBER_FONT } from '#/platform/fonts';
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

test('on iPhones words are as tall as their line, and numbers keep a low one', () => {
  const system = Platform.OS;
  Platform.OS = 'ios' as typeof system;
  onTestFinished(() => {
    Platform.OS = system;
  });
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
