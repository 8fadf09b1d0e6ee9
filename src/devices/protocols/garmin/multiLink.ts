/**
 * The control channel of the multi-link service. Several channels share one pair of
 * characteristics; a device gives each a handle, which leads whatever travels on it. Handle 0 is
 * where channels are opened and closed.
 */

export const CONTROL = {
  register: 0,
  registered: 1,
  close: 2,
  closed: 3,
  closeAll: 5,
  allClosed: 6,
} as const;

/** Byte 12 of a registration: the phone takes a channel that repeats lost packets. */
export const ACCEPT_RELIABLE = 2;

/** The phone's own mark in its requests; answers to others carry another one. */
const GARMIN_ML_TAG = [2, 0, 0, 0, 0, 0, 0, 0];
const MESSAGE_SERVICE = 1;

export function garminControl(type: number, service: number, value: number): Uint8Array {
  return Uint8Array.of(0, type, ...GARMIN_ML_TAG, service & 0xff, service >> 8, value);
}

const isOwn = (message: Uint8Array): boolean =>
  message[0] === 0 && GARMIN_ML_TAG.every((byte, at) => message[at + 2] === byte);

/** Whether a control message answers this phone about that service. */
export const isControlOf = (service: number, message: Uint8Array): boolean =>
  message.length >= 13 &&
  isOwn(message) &&
  message[10] === (service & 0xff) &&
  message[11] === service >> 8;

export const garminCloseServices = (): Uint8Array => garminControl(CONTROL.closeAll, 0, 0);

export const isGarminCloseResponse = (message: Uint8Array): boolean =>
  message[1] === CONTROL.allClosed && isOwn(message);

export const garminRegister = (reliable = false): Uint8Array =>
  garminControl(CONTROL.register, MESSAGE_SERVICE, reliable ? ACCEPT_RELIABLE : 0);

/** The handle that a device gives the message service, if that is what it says. */
export function garminHandle(message: Uint8Array): number | undefined {
  if (message[1] !== CONTROL.registered || !isControlOf(MESSAGE_SERVICE, message)) return undefined;
  if (message[12] !== 0) throw new Error(`GARMIN_REGISTER_${message[12]}`);
  if (message.length < 15 || !message[13]) throw new Error('GARMIN_HANDLE');
  return message[13];
}

/** With what status the device closed the message service's handle, if that is what it says. */
export function garminClosedStatus(message: Uint8Array, handle?: number): number | undefined {
  const closed =
    handle !== undefined &&
    message[1] === CONTROL.closed &&
    isControlOf(MESSAGE_SERVICE, message) &&
    message[12] === handle;
  return closed ? message[13] : undefined;
}

/** Whether the device closed the message service in good order. */
export const isGarminGfdiClosed = (message: Uint8Array, handle?: number): boolean =>
  garminClosedStatus(message, handle) === 0;
