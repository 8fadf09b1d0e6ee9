import { dispatch } from '#/backend/store/store';
import type { SensorType } from '#/devices/protocols/sensors/measurements';
import { asyncStore } from '#/platform/kv';
import { updatePairedSensors } from './storeActions';

/** A sensor that the athlete records with. */
export interface PairedSensor {
  id: string;
  name: string;
  type: SensorType;
}

const KEY = 'PAIRED_SENSORS';
const types: readonly unknown[] = ['hr', 'power', 'csc', 'speed'] satisfies SensorType[];

const isPairedSensor = (value: unknown): value is PairedSensor => {
  const { id, type } = (value ?? {}) as Partial<PairedSensor>;
  return typeof id === 'string' && types.includes(type);
};

/** Of heart rate. A paired one takes a while to connect. */
export type Strap = 'none' | 'paired' | 'connected';

export function strapAmong(
  sensors: readonly PairedSensor[],
  connected: ReadonlySet<string>,
): Strap {
  const straps = sensors.filter(({ type }) => type === 'hr');
  if (straps.some(({ id }) => connected.has(id))) return 'connected';
  return straps.length > 0 ? 'paired' : 'none';
}

/** Brings the kept list into the store; a damaged one leaves there what there was. */
export async function loadPairedSensors(): Promise<void> {
  try {
    const kept: unknown = JSON.parse((await asyncStore.get(KEY)) ?? '[]');
    if (Array.isArray(kept)) dispatch(updatePairedSensors(kept.filter(isPairedSensor)));
  } catch {}
}

/** The new list counts at once, also when it can't be kept. */
export async function savePairedSensors(sensors: readonly PairedSensor[]): Promise<void> {
  dispatch(updatePairedSensors(sensors));
  await asyncStore.set(KEY, JSON.stringify(sensors));
}
