/*
 * Checks the control messages of the multi-link service byte by byte, both those the phone writes
 * and those it reads back. Expected messages are spelled out here instead of built with the code
 * under test, so a field that moves in writer and reader alike still shows.
 */
import { expect, it } from 'vitest';
import {
  garminClosedStatus,
  garminCloseServices,
  garminHandle,
  garminRegister,
  isGarminCloseResponse,
  isGarminGfdiClosed,
} from './multiLink';

const tag = [2, 0, 0, 0, 0, 0, 0, 0];
const bytes = (...values: number[]) => Uint8Array.from(values);
/**
 * The tail starts at byte 10: the service in two bytes, low one first, then status, handle and
 * whether packets are numbered.
 */
const registered = (...tail: number[]) => bytes(0, 1, ...tag, ...tail);

it('asks for the message service after closing all others', () => {
  expect([...garminCloseServices()]).toEqual([0, 5, ...tag, 0, 0, 0]);
  expect([...garminRegister(true)]).toEqual([0, 0, ...tag, 1, 0, 2]);
  expect(garminRegister().at(-1)).toBe(0);
  expect(isGarminCloseResponse(bytes(0, 6, ...tag))).toBe(true);
  // Without the first byte of the tag, byte 2 is 0 where 2 must stand.
  expect(isGarminCloseResponse(bytes(0, 6, ...tag.slice(1)))).toBe(false);
});

it('takes the handle only from answers of its own about messages', () => {
  expect(garminHandle(registered(1, 0, 0, 7, 1))).toBe(7);
  // Bytes 24 and 32 name service 32 * 256 + 24 = 8216, so the handle 7 is not for messages.
  expect(garminHandle(registered(24, 32, 0, 7, 1))).toBeUndefined();
  expect(garminHandle(registered(1, 0, 0, 7, 1).fill(3, 2, 3))).toBeUndefined();
  expect(garminHandle(bytes(0, 3, ...tag, 1, 0, 0, 7, 1))).toBeUndefined();
  expect(() => garminHandle(registered(1, 0, 5, 7, 1))).toThrow('GARMIN_REGISTER_5');
  expect(() => garminHandle(registered(1, 0, 0, 0, 1))).toThrow('GARMIN_HANDLE');
  expect(() => garminHandle(registered(1, 0, 0, 7))).toThrow('GARMIN_HANDLE');
});

it('tells a good end of its own handle from a bad one and from others', () => {
  const closed = bytes(0, 3, ...tag, 1, 0, 7, 0);
  expect(isGarminGfdiClosed(closed, 7)).toBe(true);
  expect(isGarminGfdiClosed(closed, 8)).toBe(false);
  expect(isGarminGfdiClosed(closed)).toBe(false);
  // Only byte 13, the status, changes, so the handle still matches.
  const changed = closed.slice().fill(4, 13, 14);
  expect(isGarminGfdiClosed(changed, 7)).toBe(false);
  expect(garminClosedStatus(changed, 7)).toBe(4);
});
