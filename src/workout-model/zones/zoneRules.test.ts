import { describe, expect, test } from 'vitest';
import type { LocaleCode } from '#/locale/translate';
import { defaultZoneMethod } from './defaultMethod';
import { zoneLabel, zoneMethodName } from './methodName';
import {
  powerZonePercentRange,
  powerZoneScale,
  powerZoneSegment,
  trainingZoneFill,
  trainingZoneScale,
} from './scales';

describe('the method selected at first', () => {
  const methods = [
    { id: '1', name: 'Coggan Classic' },
    { id: 2, name: 'Andy  Coggan (3)' },
    { id: 3, name: 'Ric Stern' },
  ];
  test.each([
    ['the current choice', 'power', '3', 1, 1],
    ['the stored one', 'power', { id: '3' }, 99, 3],
    ['the author’s own', 'power', null, null, 2],
    ['the athlete’s to choose', 'speed', 99, null, null],
    ['none by this author', 'heart_rate', null, null, null],
  ] as const)('%s', (_, kind, stored, current, id) => {
    expect(defaultZoneMethod(kind, methods, stored, current)).toBe(id);
  });
  test('is the author’s other one if need be', () => {
    expect(defaultZoneMethod('power', methods.slice(0, 1))).toBe(1);
  });
});

describe('power zones', () => {
  const zonesOf = (...rows: [number, number][]) =>
    rows.map(([minimum, maximum]) => ({ minimum, maximum }));
  const ftp = 250;

  test('meet at the same percent and end open', () => {
    const zones = zonesOf(
      ...([
        [0, 137],
        [138, 187],
        [188, 225],
        [226, 262],
      ] as [number, number][]),
      ...([
        [263, 300],
        [301, 375],
        [376, 5000],
      ] as [number, number][]),
    );
    const ranges = zones.map((_, index) => powerZonePercentRange(zones, index, ftp));
    expect(ranges.map((range) => range?.low)).toEqual([0, 55, 75, 90, 105, 120, 150]);
    expect(ranges.map((range) => range?.open)).toEqual([...Array(6).fill(false), true]);
    const scale = powerZoneScale(zones, ftp);
    expect(scale).toBe(200);
    const ends = zones.map(({ minimum, maximum }, index) => {
      const { start, width } = powerZoneSegment(minimum, maximum, ftp, scale, index === 6);
      return Number((start + width).toFixed(1));
    });
    expect(ends).toEqual([27.4, 37.4, 45, 52.4, 60, 75, 100]);
  });

  test('may leave a gap before the open one', () => {
    const zones = zonesOf([0, 137], [200, 5000]);
    expect(powerZonePercentRange(zones, 1, ftp)).toMatchObject({ low: 80, open: true });
    expect(powerZoneScale(zones, ftp)).toBe(150);
  });

  test('have no scale of their own without an FTP', () => {
    const zones = zonesOf([0, 137]);
    expect(powerZoneScale(zones, 0)).toBe(150);
    expect(powerZonePercentRange(zones, 0, 0)).toBeNull();
    expect(powerZoneSegment(0, 137, 0, 150, false)).toEqual({ start: 0, width: 0 });
  });
});

test('heart-rate and pace bars share a scale that ends on a round number', () => {
  expect(trainingZoneScale('heart', [{ maximum: 185 }, {}])).toEqual({ maximum: 200, factor: 1 });
  expect(trainingZoneScale('pace', [{ maximum: 5.5 }])).toEqual({ maximum: 20, factor: 3.6 });
  expect(trainingZoneScale('heart', []).maximum).toBe(20);
  expect(trainingZoneFill(150, 1, 200)).toBe(75);
  expect(trainingZoneFill(undefined, 1, 200)).toBe(0);
});

test.each<[string | undefined, LocaleCode, string]>([
  ['Threshold Heart Rate 5 Zones', 'fa', 'ضربان آستانه ۵ نواحی'],
  ['Threshold Heart Rate 5 Zones', 'en', 'Threshold Heart Rate 5 Zones'],
  ['Zone 5', 'ar', 'Zone ٥'],
  ['Timex Manual Entry', 'fa', 'تایمکس، ورود دستی'],
  ['Joe Friel for Running (7)', 'fa', 'جو فریل برای دویدن (۷)'],
  ['Zone2', 'fa', 'ناحیه۲'],
  ['Comfort', 'fa', 'Comfort'],
  ['Performance', 'fa', 'Performance'],
  ['زون 3', 'fa', 'ناحیه ۳'],
  ['Distance and Time (5)', 'fa', 'مسافت و زمان (۵)'],
  [undefined, 'fa', ''],
])('%s in %s reads %s', (name, locale, shown) => {
  expect(zoneMethodName({ name }, locale)).toBe(shown);
});

test.each<[string, LocaleCode, string]>([
  ['Neuromuscular', 'fa', 'عصبی‌عضلانی'],
  ['Neuromuscular', 'ar', 'الجهد العصبي العضلي'],
  ['Sweet spot 2', 'ar', 'Sweet spot ٢'],
])('the zone %s in %s reads %s', (label, locale, shown) => {
  expect(zoneLabel(label, locale)).toBe(shown);
});
