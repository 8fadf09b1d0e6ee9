import { SERVER_URL } from '#/backend/config';
import { captureAuthSessionScope, getStoredAuthToken } from '#/backend/session/authSession';
import { isIgp520 } from '#/devices/protocols/igpsport/igp520';
import { cancelled } from '#/devices/protocols/wire/deviceRequest';
import { getLocale } from '#/locale/translate';
import { androidApiLevel, platformName } from '#/platform/device';
import { ownNativeModule } from '#/platform/nativeModules';
import { askNotificationPermission } from '#/platform/notificationPermission';
import type { NearbyDevice, SyncRecipient } from '#/shell/chrome/deviceConnections';
import { parseCheckpoint } from './checkpoint';
import { deviceTexts } from './deviceTexts';

const RENEW_EVERY_MS = 20_000;
/** From here on Android asks before an app may show how far it is. */
const ASKS_FOR_NOTIFICATIONS = 33;

const nativeSync = () => (platformName === 'android' ? ownNativeModule('XeltoDeviceSync') : null);

type Name = string | null | undefined;

/** Whether the phone syncs the device in the background, outside the app's script. */
export const hasNativeIgp = (name: Name): boolean => nativeSync() !== null && isIgp520(name);

/** Whether it lends the device to the app, which can then write workouts. */
export const hasNativeIgpWorkouts = (name: Name): boolean =>
  hasNativeIgp(name) && Number(nativeSync()?.workoutTransportVersion) >= 1;

/** Hands the background sync its user and device. False when they have changed meanwhile. */
export async function configureNativeIgp(
  owner: number,
  device: NearbyDevice,
  automatic: boolean,
  active: () => boolean,
): Promise<boolean> {
  const module = nativeSync();
  if (!module) return false;
  const isSameSession = captureAuthSessionScope();
  if (!automatic && androidApiLevel >= ASKS_FOR_NOTIFICATIONS) {
    await askNotificationPermission().catch(() => undefined);
  }
  const token = await getStoredAuthToken();
  if (!token) throw new Error('DEVICE_AUTH_REQUIRED');
  const stored = await deviceTexts.get(`xelto:igp:${owner}:job`);
  const isOfDevice = parseCheckpoint(stored, 'igp')?.device.id === device.id;
  const job = isOfDevice ? (stored ?? '') : '';
  if (!active() || !isSameSession()) return false;
  await module.configure(String(owner), device.id, token, SERVER_URL, job, getLocale());
  if (active() && isSameSession() && (await getStoredAuthToken()) === token) return true;
  // It must not keep the token of a session that has ended.
  await module.clear(String(owner));
  return false;
}

export async function startNativeIgp(
  owner: number,
  device: NearbyDevice,
  automatic = false,
  active: () => boolean = () => true,
): Promise<void> {
  if (await configureNativeIgp(owner, device, automatic, active)) {
    await nativeSync()?.start(automatic);
  }
}

export interface NativeIgpWorkoutSession {
  /** Gives the device back; with `resume` the background sync goes on with it. */
  release(resume: boolean): Promise<void>;
}

/** Borrows the device from the background sync. Null when that needs it itself. */
export async function acquireNativeIgpWorkoutSession(
  owner: number,
  device: NearbyDevice,
  recipient: SyncRecipient,
  automatic: boolean,
  active: () => boolean,
  lost: () => void,
): Promise<NativeIgpWorkoutSession | null> {
  const module = nativeSync();
  if (!module || !hasNativeIgpWorkouts(device.name)) {
    throw new Error('IGP_WORKOUT_NATIVE_REQUIRED');
  }
  if (!(await configureNativeIgp(owner, device, automatic, active))) throw cancelled();
  const user = String(owner);
  const { id, name } = recipient;
  const loan = await module.beginWorkoutSession(user, device.id, String(id), name, automatic);
  if (loan === false) return null;

  let renewing = false;
  const renew = async () => {
    if (renewing) return;
    renewing = true;
    try {
      if (!active()) throw cancelled();
      await module.renewWorkoutSession(user, device.id, loan);
    } catch {
      clearInterval(timer);
      lost();
    } finally {
      renewing = false;
    }
  };
  const timer = setInterval(() => void renew(), RENEW_EVERY_MS);
  let released = false;
  const session: NativeIgpWorkoutSession = {
    async release(resume) {
      if (released) return;
      released = true;
      clearInterval(timer);
      await module.endWorkoutSession(user, device.id, loan, resume, automatic);
    },
  };
  if (active()) return session;
  await session.release(false);
  throw cancelled();
}
