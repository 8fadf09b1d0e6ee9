import type { NearbyDevice } from '#/shell/chrome/deviceConnections';

type Known = Pick<NearbyDevice, 'id' | 'reconnectId'>;

/** Whether both are one device: found over Bluetooth Classic, a watch has another id. */
export const sameDevice = (a: Known, b: Known): boolean =>
  a.id === b.id || a.id === b.reconnectId || a.reconnectId === b.id;
