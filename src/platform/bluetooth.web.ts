import { type BluetoothCentral, createCentral } from './bluetoothCentral';
import { sandboxRadio } from './sandboxRadio';

let central: BluetoothCentral | null = null;

/** Browsers see the simulated devices of the sandbox, and none without it. */
export function bluetooth(): BluetoothCentral {
  central ??= createCentral(sandboxRadio());
  return central;
}

export const hasBluetooth = async (): Promise<boolean> =>
  (await bluetooth().state()) !== 'unsupported';

export const isBluetoothAllowed = async (_withPlace = false): Promise<boolean> => true;

export async function noteBluetoothAsked(): Promise<void> {}

export const askBluetoothPermission = async (_withPlace = false): Promise<boolean> => true;

/** A page can't lead there. */
export const openBluetoothSettings = async (): Promise<void> => undefined;
