import type { GattCharacteristic } from '../../src/platform/bluetoothRadio.ts';

export type Ability = Exclude<keyof GattCharacteristic, 'uuid'>;

/** A simulated Bluetooth device: what it announces, what it offers and how it answers. */
export interface Peer {
  id: string;
  name: string | null;
  /** The services it announces, in long form and lower case. */
  advertises: string[];
  rssi?: number;
  /** The largest MTU it agrees to, 247 if it doesn't say. */
  mtu?: number;
  /** Breaks off when it is asked for another MTU. */
  refusesMtu?: boolean;
  /** Out of range: it isn't found, and attempts to connect don't end. */
  away?: boolean;
  /** An Android connects it only if it has heard it in a scan since Bluetooth came on. */
  hasRandomAddress?: boolean;
  /** Announces nothing, as while it is connected to the phone already. */
  silent?: boolean;
  /** Each service with its characteristics and what can be done with them. */
  services: Record<string, Record<string, Ability[]>>;
  /** Begins a connection; the device's own memory lives outside of it. */
  connect(phone: Phone): PeerLink;
}

/** The phone as a connected device sees it. */
export interface Phone {
  readonly mtu: number;
  /** Sends a notification, or drops it where the phone hasn't subscribed. */
  notify(characteristic: string, bytes: Uint8Array): void;
  hangUp(): void;
}

/** How a device answers during one connection. A refused call throws. */
export interface PeerLink {
  read?(characteristic: string): Uint8Array;
  write?(characteristic: string, bytes: Uint8Array): void;
  subscribed?(characteristic: string): void;
  unsubscribed?(characteristic: string): void;
  /** However the connection ended: timers stop here. */
  ended?(): void;
}
