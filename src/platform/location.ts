import {
  Accuracy,
  enableNetworkProviderAsync,
  getCurrentPositionAsync,
  getProviderStatusAsync,
} from 'expo-location';
import { after } from './after';
import { untilAsked } from './appState';

export type PositionAnswer = 'found' | 'late' | 'denied' | 'unavailable';

const DENIED = 'ERR_LOCATION_UNAUTHORIZED';
/** Phones without Google's services refuse so, although their location is on. */
const REJECTED = 'ERR_LOCATION_REQUEST_REJECTED';

const isLocationOn = async (): Promise<boolean> =>
  (await getProviderStatusAsync()).locationServicesEnabled;

/** Where location is off, Android offers to switch it on. Tells whether it is on then. */
export async function offerLocation(): Promise<boolean> {
  if (await isLocationOn()) return true;
  let agreed = false;
  await untilAsked(async () => {
    await enableNetworkProviderAsync();
    agreed = true;
  });
  return agreed || isLocationOn();
}

/** Looks once where the phone is. The user may take longer for the offer than the search may. */
export async function lookForPosition(patienceMs: number): Promise<PositionAnswer> {
  let stop = () => {};
  try {
    if (!(await offerLocation())) return 'unavailable';
    const late = new Promise<PositionAnswer>((resolve) => {
      stop = after(patienceMs, () => resolve('late'));
    });
    const search = getCurrentPositionAsync({
      accuracy: Accuracy.High,
      mayShowUserSettingsDialog: false,
    });
    return await Promise.race([search.then((): PositionAnswer => 'found'), late]);
  } catch (error) {
    const { code } = error as { code?: string };
    if (code === REJECTED) return 'late';
    return code === DENIED ? 'denied' : 'unavailable';
  } finally {
    stop();
  }
}
