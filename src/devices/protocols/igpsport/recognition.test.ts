/*
 * Checks that a name or an own service is enough to recognise a computer, and that near misses are
 * left alone.
 */
import { expect, it } from 'vitest';
import { isIgpCandidate } from './recognition';

/**
 * In capitals, while the known services are in small letters: case must not matter.
 */
const service = (end: string) => `6E400001-B5A3-F393-E0A9-E50E24DCC${end}`;

it.each([
  'iGPSPORT',
  'IGPSPORT-123',
  'iGS630',
  'iGS 630S',
  'BSC300T',
  'iGPSPORT BSC200',
  'iGPSPORT_iGS520',
  'iGPSPORTiGS630',
  'BiNavi',
  'BiNaviAir',
])('knows %s by its name', (name) => expect(isIgpCandidate(name, [])).toBe(true));

// A9E is the shared control service, which proves nothing.
it.each(['iGPSPORTX', 'BiNavix', 'iGS', 'iGS630!', 'xiGS630', null])('leaves %s alone', (name) =>
  expect(isIgpCandidate(name, [service('A9E')])).toBe(false),
);

it('knows a computer without a name by its services', () => {
  expect(isIgpCandidate(null, [service('A6E')])).toBe(true);
});
