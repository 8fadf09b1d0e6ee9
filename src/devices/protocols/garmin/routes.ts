import type { GattService } from '#/platform/bluetoothRadio';
import { GARMIN_ML, GARMIN_V0, GARMIN_V1, garminUuid } from './services';

/** Where a watch takes messages and where it sends its own. */
export interface GarminRoute {
  service: string;
  write: string;
  notify: string;
  /** The watch wants to confirm each write. */
  withResponse: boolean;
}

/** In the order in which they are tried. */
export const GARMIN_ROUTES = [GARMIN_V1, GARMIN_V0, GARMIN_ML];

const CHARACTERISTICS: Record<string, [write: string, notify: string][]> = {
  [GARMIN_V1]: [[garminUuid('4c80'), garminUuid('cd28')]],
  [GARMIN_V0]: [['df334c80-e6a7-d082-274d-78fc66f85e16', '4acbcd28-7425-868e-f447-915c8f00d0cb']],
  [GARMIN_ML]: [0, 1, 2, 3, 4].map((pair) => [garminUuid(`282${pair}`), garminUuid(`281${pair}`)]),
};

/** The first route that the device can really be talked to over. */
export function chooseRoute(services: GattService[], only?: string): GarminRoute {
  for (const service of only ? [only] : GARMIN_ROUTES) {
    const offered = services.find(({ uuid }) => uuid === service)?.characteristics;
    for (const [write, notify] of CHARACTERISTICS[service] ?? []) {
      const to = offered?.find(({ uuid }) => uuid === write);
      const from = offered?.find(({ uuid }) => uuid === notify);
      if ((to?.write || to?.writeWithoutResponse) && (from?.notify || from?.indicate)) {
        return { service, write, notify, withResponse: !to.writeWithoutResponse };
      }
    }
  }
  throw new Error('GARMIN_SERVICE_UNSUPPORTED');
}
