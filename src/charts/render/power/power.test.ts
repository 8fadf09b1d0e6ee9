/*
 * Checks the plain functions behind the power profile, without rendering: reading and writing the
 * period of a setting, placing the bars, ordering the groups and finding the best effort.
 */
import { expect, it } from 'vitest';
import type { PowerProfileBar, PowerProfileGroup } from '../data/powerProfile';
import { bestBar, powerBarPlaces } from './barPlaces';
import { orderedGroups } from './classes';
import { resolvePowerProfilePeriod, withPowerProfilePeriod } from './period';

/**
 * Only the fields that these functions read are filled in, hence the cast.
 */
const group = (intervalKey: string, ...wkg: number[]) =>
  ({ intervalKey, bars: wkg.map((each) => ({ wkg: each })) }) as PowerProfileGroup;

// A count of 5200 wins even over a stored 'week'. Counts may be strings, and a missing one is
// taken as 1, which gives 'week'.
it.each([
  [{ comparison_period: 'month' }, 'month'],
  [{ comparison_period: 'week', group_count: 5200 }, 'all'],
  [{ comparison_period: 'all' }, 'all'],
  [{ group_count: '52' }, 'year'],
  [{ group_count: 4 }, 'month'],
  [{ group_count: 3 }, 'week'],
  [{}, 'week'],
  [null, 'week'],
])('reads the period of %j', (setting, period) => {
  expect(resolvePowerProfilePeriod(setting)).toBe(period);
});

it('changes only the period of a setting', () => {
  expect(withPowerProfilePeriod({ chart_title: 'Mine', group_count: 1 }, 'year')).toEqual({
    chart_title: 'Mine',
    comparison_period: 'year',
    group_count: 52,
    date_range: {},
  });
});

it('stands the bars of each duration in the middle of its column', () => {
  // At a width of 1000 one unit is one pixel. The column gap takes 14 and the two gaps between
  // three bars take 10.
  const [first, second, third] = powerBarPlaces([group('power5sec', 1, 2, 3)], 1000);
  const width = (1000 - 14 - 10) / 3;
  expect(first?.width).toBeCloseTo(width);
  expect((second?.x ?? 0) + width / 2).toBeCloseTo(500);
  expect((third?.x ?? 0) - (second?.x ?? 0)).toBeCloseTo(width + 5);
  // A bar for each week of years is still inside, and seen.
  const many = powerBarPlaces([group('power5sec', ...Array(400).fill(3))], 300);
  // Here the gaps alone exceed the column, so the computed width is about -2.5 units and is drawn
  // as 1 pixel. The bars still advance by about 0.74 pixels each, from 2.1 to about 298.7.
  expect(many.every(({ x, width }) => width >= 1 && x >= 0 && x <= 300)).toBe(true);
});

it('orders the durations and takes the first of equally good efforts', () => {
  const groups = orderedGroups([group('power20min', 4), group('power5sec', 12)]);
  expect(groups.map(({ intervalKey }) => intervalKey)).toEqual(['power5sec', 'power20min']);
  // The second and third are equally good, and toBe tells them apart by identity.
  const bars = [{ wkg: 3 }, { wkg: 4 }, { wkg: 4 }] as PowerProfileBar[];
  expect(bestBar(bars)).toBe(bars[1]);
});
