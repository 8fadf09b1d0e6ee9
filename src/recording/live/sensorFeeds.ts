import type { RecordingSport } from '../types';
import type { PairedSensor } from './pairedSensors';

export type Reading = 'hr' | 'power' | 'cadence' | 'speed';

/** What a sensor's values are to the recorder. */
export interface SensorFeed extends PairedSensor {
  /** What the sensor is there for; nothing in a sport that doesn't use it. */
  reading: Reading | undefined;
  /** It also stands in for a sensor that isn't there. */
  alsoCadence: boolean;
  alsoSpeed: boolean;
}

const readings: Record<PairedSensor['type'], Reading> = {
  hr: 'hr',
  power: 'power',
  csc: 'cadence',
  speed: 'speed',
};

const used: Record<RecordingSport, readonly PairedSensor['type'][]> = {
  cycling: ['hr', 'power', 'csc', 'speed'],
  running: ['hr', 'power'],
  heartRate: ['hr'],
};

export function sensorFeeds(sensors: readonly PairedSensor[], sport: RecordingSport): SensorFeed[] {
  const lacks = (type: PairedSensor['type']) =>
    sport === 'cycling' && !sensors.some((sensor) => sensor.type === type);
  return sensors.map((sensor) => ({
    ...sensor,
    reading: used[sport].includes(sensor.type) ? readings[sensor.type] : undefined,
    alsoCadence: (sensor.type === 'power' || sensor.type === 'speed') && lacks('csc'),
    alsoSpeed: sensor.type === 'csc' && lacks('speed'),
  }));
}
