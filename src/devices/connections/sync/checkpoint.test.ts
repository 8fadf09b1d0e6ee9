import { expect, test } from 'vitest';
import { toBase64 } from '#/platform/base64';
import { addListed, type DeviceSyncCheckpoint, validCheckpoint } from './checkpoint';

const file = (timestamp: number, size = 100) => ({
  timestamp,
  size,
  startedAt: '',
  filename: `igpsport-${timestamp}.fit`,
});
const stored = (changes: object = {}): DeviceSyncCheckpoint =>
  ({
    device: { id: 'a', name: 'A', kind: 'igp' },
    items: [file(1), file(2)],
    processed: [1],
    ...changes,
  }) as DeviceSyncCheckpoint;

test.each<[string, object, boolean]>([
  ['whole', {}, true],
  ['for an athlete', { recipient: { id: 5, name: 'Sara' } }, true],
  ['for nobody', { recipient: { id: 0, name: '' } }, false],
  ['of a watch', { device: { id: 'a', name: 'A', kind: 'garmin' } }, false],
  ['with a file twice', { items: [file(1), file(1)] }, false],
  ['with a place for a number', { items: [{ ...file(1), timestamp: '../1' }] }, false],
  ['with a result for no file', { processed: [3] }, false],
  ['without files', { items: undefined }, false],
])('a stored sync %s is gone on with: %o', (_, changes, usable) => {
  expect(validCheckpoint(stored(changes), 'igp')).toBe(usable);
});

test('what a device has recorded since is added, and what has grown is fetched again', () => {
  const checkpoint = stored();
  addListed(checkpoint, [file(3), file(2), file(1, 150)]);
  expect(checkpoint).toMatchObject({
    items: [{ size: 150 }, { timestamp: 2 }, { timestamp: 3 }],
  });
});

test('files that are numbered by their place get a free number', () => {
  const placed = (timestamp: number, uuid: string) => ({
    timestamp,
    uuid,
    size: 100,
    startedAt: '',
    filename: `garmin-${uuid}.fit`,
    reference: toBase64(new TextEncoder().encode(`${uuid} at ${timestamp}`)),
  });
  const checkpoint = stored({
    items: [placed(1, 'a'), placed(2, 'b')],
    processed: [],
  });
  addListed(checkpoint, [placed(1, 'c'), placed(2, 'a'), placed(3, 'b')]);
  expect(checkpoint.items.map(({ timestamp, uuid }) => [timestamp, uuid])).toEqual([
    [1, 'a'],
    [2, 'b'],
    [3, 'c'],
  ]);
  expect(checkpoint.items[0]?.reference).toBe(placed(2, 'a').reference);
});
