import {
  Accuracy,
  enableNetworkProviderAsync,
  getCurrentPositionAsync,
  getProviderStatusAsync,
} from 'expo-location';
import { after } from './after';
import { whileAsking } from './appState';

export type PositionAnswer = 'found' | 'late' | 'denied' | 'unavailable';

const DENIED = 'ERR_LOCATION_UNAUTHORIZED';
/** Phones without Google's services refuse so, although their location is on. */
const REJECTED = 'ERR_LOCATION_REQUEST_REJECTED';

/** Where location is off, Android offers to switch it on; fails when the user declines. */
export async function offerLocation(): Promise<void> {
  const { locationServicesEnabled } = await getProviderStatusAsync();
  if (!locationServicesEnabled) await whileAsking(enableNetworkProviderAsync);
}

/** Looks once where the phone is. The user may take longer for the offer than the search may. */
export async function lookForPosition(patienceMs: number): Promise<PositionAnswer> {
  let stop = () => {};
  try {
    await offerLocation();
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
