export type BluetoothState = 'on' | 'off' | 'unauthorised' | 'unsupported';

/** A device as it announces itself. Its names are foreign text. */
export interface FoundDevice {
  id: string;
  name: string | null;
  localName: string | null;
  rssi: number | null;
  /** Long form, lower case, as everywhere here. */
  serviceUUIDs: string[];
  /** Those it only sends data of, or looks for in others. */
  otherServiceUUIDs?: string[];
  /** In base64. */
  manufacturerData?: string | null;
}

export interface GattCharacteristic {
  uuid: string;
  read: boolean;
  write: boolean;
  writeWithoutResponse: boolean;
  notify: boolean;
  indicate: boolean;
}

export interface GattService {
  uuid: string;
  characteristics: GattCharacteristic[];
}

/** What a radio does for the central, which shares it among its users. */
export interface Radio {
  /**
   * Whether it looks for one device after the other, as Android does: one that isn't there keeps out
   * all others for as long as it is looked for.
   */
  readonly oneAtATime: boolean;
  state(): Promise<BluetoothState>;
  watchState(listener: (state: BluetoothState) => void): () => void;
  /** Only Android lets an app do so, and not in all its versions. */
  switchOn(): Promise<void>;
  /**
   * One scan at a time. Without `services` every device is reported, without `repeats` once; `sparing`
   * listens only now and then.
   */
  scan(
    services: readonly string[] | null,
    repeats: boolean,
    found: (device: FoundDevice) => void,
    failed: (error: Error) => void,
    sparing?: boolean,
  ): () => void;
  /** Tries until `disconnect` calls it off. */
  connect(
    id: string,
    mtu: number | undefined,
    lost: () => void,
  ): Promise<{ name: string | null; mtu: number }>;
  disconnect(id: string): Promise<void>;
  /** Gives the MTU that both sides agreed on. */
  requestMtu(id: string, mtu: number): Promise<number>;
  hurry(id: string): Promise<void>;
  /** With the MTU as it is by then: iPhones agree on it after they have connected. */
  services(id: string): Promise<{ services: GattService[]; mtu: number }>;
  read(
    id: string,
    service: string,
    characteristic: string,
    signal?: AbortSignal,
  ): Promise<Uint8Array>;
  write(
    id: string,
    service: string,
    characteristic: string,
    bytes: Uint8Array,
    withResponse: boolean,
  ): Promise<void>;
  subscribe(
    id: string,
    service: string,
    characteristic: string,
    received: (bytes: Uint8Array) => void,
    failed: (error: Error) => void,
  ): () => void;
}

/** The numbers under which the phone's radio reports the failures that callers tell apart. */
export const BluetoothFailure = {
  cancelled: 2,
  timedOut: 3,
  unsupported: 100,
  unknownState: 103,
  disconnected: 201,
  notConnected: 205,
  mtuRefused: 206,
  missing: 404,
  scanRefused: 600,
  placeOff: 601,
} as const;

export class BluetoothError extends Error {
  constructor(
    readonly errorCode: number,
    message: string,
  ) {
    super(message);
  }
}
