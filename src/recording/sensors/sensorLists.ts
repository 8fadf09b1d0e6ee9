import type { SensorScanResult } from '#/devices/protocols/sensors/BleManagerService';
import type { SensorType } from '#/devices/protocols/sensors/measurements';
import type { FoundDevice } from '#/platform/bluetoothRadio';
import type { PairedSensor } from '../live/pairedSensors';

/** A device keeps its place in the list, and its kind when it stops telling that. */
export function updateScannedSensor(
  list: readonly SensorScanResult[],
  result: SensorScanResult,
): SensorScanResult[] {
  const at = list.findIndex(({ device }) => device.id === result.device.id);
  const suggestedType = result.suggestedType ?? list[at]?.suggestedType;
  return at < 0 ? [...list, result] : list.with(at, { ...result, suggestedType });
}

export const sensorName = ({ id, name }: Pick<FoundDevice, 'id' | 'name'>): string => name || id;

/** There is one sensor of each kind, and no device serves as two. */
export function withPaired(
  paired: readonly PairedSensor[],
  device: Pick<FoundDevice, 'id' | 'name'>,
  type: SensorType,
): PairedSensor[] {
  const others = paired.filter((each) => each.type !== type && each.id !== device.id);
  return [...others, { id: device.id, name: sensorName(device), type }];
}

/** From 0 for an unknown signal to 4 bars for a strong one. */
export function sensorSignal(rssi: unknown): { rssi?: number; bars: 0 | 1 | 2 | 3 | 4 } {
  if (typeof rssi !== 'number' || !(rssi >= -127 && rssi <= 20)) return { bars: 0 };
  const weak = rssi >= -85 ? 2 : 1;
  const strong = rssi >= -60 ? 4 : 3;
  return { rssi: Math.round(rssi), bars: rssi >= -75 ? strong : weak };
}
