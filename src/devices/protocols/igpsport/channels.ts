import type { GattService } from '#/platform/bluetoothRadio';
import { FILES, HEADERS, IGP_SERVICES, igpRx, igpTx } from './services';

export interface IgpChannel {
  service: string;
  /** Whether the device confirms what is written to it. */
  confirms: boolean;
}

/** The services that the device really offers, by their number. */
export function usableChannels(
  services: readonly GattService[],
  legacy: boolean,
): Map<number, IgpChannel> {
  const offered = (uuid: string) => services.find((service) => service.uuid === uuid);
  if (!offered(IGP_SERVICES[FILES])) throw new Error('IGP_SERVICE_UNSUPPORTED');
  const channels = new Map<number, IgpChannel>();
  for (const [number, service] of IGP_SERVICES.entries()) {
    const characteristics = offered(service)?.characteristics ?? [];
    const tx = characteristics.find(({ uuid }) => uuid === igpTx(service));
    const rx = characteristics.find(({ uuid }) => uuid === igpRx(service));
    if (!(tx?.write || tx?.writeWithoutResponse) || !(rx?.notify || rx?.indicate)) continue;
    channels.set(number, { service, confirms: legacy ? !tx.writeWithoutResponse : tx.write });
  }
  if (!channels.has(FILES) || (legacy && !channels.has(HEADERS))) {
    throw new Error('DEVICE_UNSUPPORTED');
  }
  return channels;
}
