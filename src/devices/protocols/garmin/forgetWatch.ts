import { secrets } from '#/platform/secrets';
import { routeProfiles } from '../routeProfiles';
import { garminKeyStore } from './keyStore';
import { CLASSIC } from './transport';

/**
 * Drops what connecting a watch has left on the phone, its key included: the next connection pairs
 * anew.
 */
export async function forgetWatch(owner: string, addresses: readonly string[]): Promise<void> {
  const hasKeys = await secrets.available();
  for (const address of addresses) {
    await routeProfiles('garmin', owner).forget(address);
    if (hasKeys) await garminKeyStore(owner, address.replace(CLASSIC, '')).forget();
  }
}
