/*
 * Finds the ring's two channels, one for commands and one for long histories, among the services a
 * device offers. Both lookups go through channelOf, which gives null unless the whole channel can
 * be used.
 */
import type { GattService } from '#/platform/bluetoothRadio';
import { RING_BIG_DATA_NOTIFY, RING_BIG_DATA_SERVICE, RING_BIG_DATA_WRITE } from './bigData';

export const RING_SERVICE = '6e40fff0-b5a3-f393-e0a9-e50e24dcca9e';
export const RING_WRITE = '6e400002-b5a3-f393-e0a9-e50e24dcca9e';
export const RING_NOTIFY = '6e400003-b5a3-f393-e0a9-e50e24dcca9e';

/** A service of the ring that takes requests and notifies replies. */
export interface RingChannel {
  service: string;
  write: string;
  notify: string;
  /** Whether the ring confirms what is written to it. */
  confirms: boolean;
}

function channelOf(
  services: readonly GattService[],
  [service, write, notify]: readonly [string, string, string],
): RingChannel | null {
  // UUIDs are compared as plain strings, so the services must list them in lower case like the
  // constants.
  const characteristics = services.find(({ uuid }) => uuid === service)?.characteristics;
  const writable = characteristics?.find(({ uuid }) => uuid === write);
  const notifies = characteristics?.find(({ uuid }) => uuid === notify)?.notify;
  // Replies need notify, and requests need at least one of the two ways of writing.
  if (!notifies || !(writable?.write || writable?.writeWithoutResponse)) return null;
  // When both ways are offered, the confirmed one is used.
  return { service, write, notify, confirms: writable.write };
}

export const commandChannel = (services: readonly GattService[]): RingChannel | null =>
  channelOf(services, [RING_SERVICE, RING_WRITE, RING_NOTIFY]);

export const bigDataChannel = (services: readonly GattService[]): RingChannel | null =>
  channelOf(services, [RING_BIG_DATA_SERVICE, RING_BIG_DATA_WRITE, RING_BIG_DATA_NOTIFY]);
