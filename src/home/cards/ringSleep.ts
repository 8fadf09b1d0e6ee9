import type { RingHistory } from '#/devices/protocols/ring/history';
import { ringTrends } from '#/devices/protocols/ring/trends';
import type { DeviceObservation } from './homeDevices';

/** The night that ended last, with its end as the phone's own time. */
export function lastRingSleep(
  history: RingHistory,
  now = Date.now(),
): DeviceObservation | undefined {
  const nights = [...ringTrends(history).nights.values()];
  const last = nights.sort((one, other) => other.end - one.end)[0];
  if (!last) return undefined;
  const end = new Date(new Date(last.end).toISOString().slice(0, 16));
  if (end.getTime() > now) return undefined;
  return { value: last.minutes / 60, recorded_at: end.toISOString() };
}
