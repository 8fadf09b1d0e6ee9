/*
 * Covers two sides of reading an athlete's zones. The first tests call the reader directly with
 * answers in the server's shape and check how percentages become values and how malformed rows are
 * kept. The last one goes through the shared read with a replaced HTTP call, to see when a request
 * is made and which copy survives an answer that holds no zones.
 */
import { expect, test, vi } from 'vitest';
import { keptOf, read } from '#/backend/api/read';
import { sendHttp } from '#/backend/http/client';
import { persistAuthToken } from '#/backend/session/authSession';
import { invalidateReadFreshness } from '#/backend/storage/offlineReads';
import type { ZoneSettings } from '#/backend/types';
import { readZones, zonesOf } from './athleteZones';

// Spying keeps the module's real functions and lets a test replace the answer of one of them.
vi.mock('#/backend/http/client', { spy: true });

const percents = { range_percent: [{ label: 'Z2', minimum: '56' as never, maximum: 75 }] };

test.each<[keyof ZoneSettings & `${string}_zones`, ZoneSettings, object]>([
  ['power_zones', { power_zones: { threshold: 200, ...percents } }, { minimum: 112, maximum: 150 }],
  ['power_zones', { ftp: '300', power_zones: percents }, { minimum: 168, maximum: 225 }],
  ['heart_rate_zones', { lt_hr: 160, heart_rate_zones: percents }, { minimum: 89.6, maximum: 120 }],
  [
    'speed_zones',
    { speed_zones: { pace_seconds_per_km: 250, ...percents } },
    { minimum: 2.24, maximum: 3 },
  ],
])('%s known in percent become values with the threshold of %j', (set, zones, bounds) => {
  const found = readZones({ data: { zones } })?.zones?.[set];
  expect(found?.in_percent).toBe(false);
  for (const [name, value] of Object.entries(bounds))
    expect(found?.zones?.[0]).toHaveProperty(name, expect.closeTo(value, 9));
});

test('percents without a threshold stay what they are', () => {
  // An ftp of 0 means not set, so there is nothing to multiply with and the set is marked as
  // percent.
  const found = readZones({ data: { zones: { ftp: 0, power_zones: percents } } })?.zones;
  expect(found?.power_zones).toMatchObject({ in_percent: true, zones: [{ minimum: 56 }] });
});

test('a zone that can’t be read keeps its place, and a name that is no text hurts nobody', () => {
  // These rows are values already, so the percent list beside them is ignored and 90 stays 90.
  const zones = [null, { label: {}, minimum: '', maximum: 90 }, { label: 3, maximum: '120' }];
  const odd = { data: { zones: { power_zones: { zones, range_percent: [{}] } } } };
  expect(readZones(odd as never)?.zones?.power_zones?.zones).toEqual([
    { label: null, minimum: null, maximum: null },
    { label: '', minimum: null, maximum: 90 },
    { label: '3', minimum: null, maximum: 120 },
  ]);
});

test('an answer without zones neither counts nor takes the place of the phone’s copy', async () => {
  await persistAuthToken('token-of-the-signed-in-user');
  const serverSays = (data: object) =>
    vi.mocked(sendHttp).mockResolvedValue({ status: 200, headers: {}, length: 0, data: { data } });
  serverSays({ zones: { ftp: 250 } });
  const ftpOf = async (options?: object) => (await read(zonesOf(7), options)).zones?.ftp;
  expect(await ftpOf()).toBe(250);
  // The second read is answered without another request.
  expect(await ftpOf()).toBe(250);
  expect(sendHttp).toHaveBeenCalledOnce();

  invalidateReadFreshness();
  serverSays({});
  // The reader finds neither zones nor types in the empty answer, so the earlier 250 is returned.
  // A forced read rejects instead, yet leaves the kept copy in place.
  expect(await ftpOf()).toBe(250);
  await expect(ftpOf({ force: true })).rejects.toThrow();
  expect(keptOf(zonesOf(7))?.zones?.ftp).toBe(250);
});
