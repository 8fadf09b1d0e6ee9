/*
 * Tests how zone settings become percent ranges for a metric, and how a number or a name is read
 * from a zone's label. The settings come both as absolute values, which need a threshold, and as
 * percent, which need one only for the maximum heart rate. Rows that can't be offered are left
 * out, and the expected lists show which.
 */
import { describe, expect, test } from 'vitest';
import { getBuilderZoneRanges } from './builderZones';
import { trainingZoneCustomName, trainingZoneNumber } from './zoneLabels';

/**
 * Leaves out `in_percent`, so the values are absolute.
 */
const power = (...rows: [number | null, number][]) => ({
  power_zones: { zones: rows.map(([minimum, maximum]) => ({ minimum, maximum })) },
});

describe('the zones that the builder offers', () => {
  test('are percent of the threshold and keep the number of their place', () => {
    // At 250 one unit is 0.4 percent: 137.5 becomes 55, and 151 to 200 becomes 60.4 to 80. The row
    // without a minimum is dropped, yet the next one stays number 3. The last would reach 1200
    // percent, above the limit of 1000, and isn't taken as open.
    const zones = power([0, 137.5], [null, 150], [151, 200], [201, 3000]);
    expect(getBuilderZoneRanges(zones, 'percentOfFtp', { ftp: 250 })).toEqual([
      { label: 'Z1', number: 1, minimum: 0, maximum: 55 },
      { label: 'Z3', number: 3, minimum: 60.4, maximum: 80 },
    ]);
    expect(getBuilderZoneRanges(zones, 'percentOfFtp', {})).toEqual([]);
  });

  test('include an open last power zone', () => {
    const zones = getBuilderZoneRanges(power([0, 375], [376, 5000]), 'percentOfFtp', { ftp: 250 });
    // 5000 would be 2000 percent, but as the open end of the last zone it is cut to 1000 instead
    // of dropping the row.
    expect(zones.at(-1)).toMatchObject({ minimum: 150.4, maximum: 1000 });
    const settings = {
      power_zones: { in_percent: true, zones: [{ minimum: 150, maximum: 2000 }] },
    };
    expect(getBuilderZoneRanges(settings, 'percentOfFtp', {})).toMatchObject([{ maximum: 1000 }]);
  });

  test('convert percent of the threshold heart rate to percent of the maximum', () => {
    const rows = [
      { label: 'زون ۴', minimum: 95, maximum: 100 },
      { minimum: 101, maximum: 160 },
    ];
    const settings = { heart_rate_zones: { in_percent: true, zones: rows } };
    const offered = (metric: string, thresholds: object) =>
      getBuilderZoneRanges(settings, metric, thresholds);
    // The second row ends at 160 percent, which is over the limit here. Below it is kept, since
    // 160 / 200 scales it to 128.
    expect(offered('percentOfLTHR', {})).toEqual([
      { label: 'زون ۴', number: 4, minimum: 95, maximum: 100 },
    ]);
    expect(offered('percentOfMaxHr', { ltHr: 160, maxHr: 200 })).toMatchObject([
      { minimum: 76, maximum: 80 },
      { minimum: 80.8, maximum: 128 },
    ]);
    // Without the threshold heart rate there is nothing to convert with, so no zone is offered.
    expect(offered('percentOfMaxHr', { maxHr: 200 })).toEqual([]);
    const beats = { heart_rate_zones: { zones: [{ minimum: 170, maximum: 255 }] } };
    expect(getBuilderZoneRanges(beats, 'percentOfLTHR', { ltHr: 170 })).toMatchObject([
      { minimum: 100, maximum: 150 },
    ]);
  });
});

// A bare number is no custom name, and a digit inside a name is no zone number. Decimals and
// percent ranges give neither. The marks for text direction are stripped from the name.
test.each([
  ['Z3', 3, undefined],
  ['zone: 12', 12, undefined],
  ['ناحیه ۲', 2, undefined],
  ['Z0', undefined, undefined],
  ['Tempo', undefined, 'Tempo'],
  ['\u202BTempo ۲\u202C', undefined, 'Tempo ۲'],
  ['2.5', undefined, undefined],
  ['55-75%', undefined, undefined],
  ['۵۵ – ۷۵٪', undefined, undefined],
])('the label %j has the number %s and the name %s', (label, number, name) => {
  expect(trainingZoneNumber(label)).toBe(number);
  expect(trainingZoneCustomName(label)).toBe(name);
});
