import { expect, test } from 'vitest';
import {
  buildSpeedZoneCalculatePayload,
  formatZonePaceRange,
  fractionForDistance,
  parseRaceTimeString,
} from './speedZones';

test.each([
  [' 5:15 ', 315],
  ['5:5', 305],
  ['75:00', 4500],
  ['1500', 1500],
  ['0:00', 0],
  ['25:60', null],
  ['5.15', null],
  ['-5:00', null],
  ['1:02:03', null],
  ['', null],
])('%j is %s s', (text, seconds) => {
  expect(parseRaceTimeString(text)).toBe(seconds);
});

test.each([
  [400, 0.92],
  [3000, 0.932638],
  [5000, 0.943],
  [7071.07, 0.957],
  [21_097.5, 0.985],
  [50_000, 1],
])('over %s m the threshold is %s of the speed', (distance, fraction) => {
  expect(fractionForDistance(distance)).toBeCloseTo(fraction, 5);
});

const races = { id: 3, calculation_type_id: '7' };
const pace = { id: 4, calculation_type_id: 2 };

test.each([
  [races, '25:00', '', '', { race_5k_time: '25:00', speed: 3.1433 }],
  [races, '', '52:00', '', { race_10k_time: '52:00', speed: 3.1122 }],
  [races, '25:00', '52:00', '', { race_5k_time: '25:00', race_10k_time: '52:00', speed: 3.1231 }],
  [races, '25:75', '52:00', '', { race_5k_time: '25:75', race_10k_time: '52:00', speed: 3.1122 }],
  [races, ' ', '', '5:15', {}],
  [pace, '25:00', '', '5:15', { speed: 3.1746031746031744, pace_seconds_per_km: 315 }],
  [pace, '', '', '0:00', {}],
])('%j with %j, %j and %j', (method, race5, race10, paceText, fields) => {
  const body = buildSpeedZoneCalculatePayload(method, race5, race10, paceText);
  expect(body).toEqual({ calculation_method: method.id, zone_type: 'speed', ...fields });
});

test('the slower pace of a zone comes first', () => {
  expect(formatZonePaceRange(3, '3.5')).toBe('5:33 – 4:46 /km');
  expect(formatZonePaceRange(0, 3)).toBe('—');
});
