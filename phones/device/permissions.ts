import type { Modules } from './nativeObjects.ts';
import type { Questions } from './questions.ts';
import type { System } from './system.ts';

const permission = { canAskAgain: true, expires: 'never', accuracy: 'full' };
const granted = { ...permission, status: 'granted', granted: true };
const refused = { ...permission, status: 'denied', granted: false, canAskAgain: false };
const unasked = { ...permission, status: 'undetermined', granted: false };

const ANDROID_ANSWERS = ['granted', 'denied', 'never_ask_again'];

export interface Allowed {
  /** Whether the app still has to ask for everything. */
  isNew?: boolean;
  /** How the place is allowed, where not as all else. */
  place?: 'unasked' | 'roughly';
}

/** What the user has allowed the app; on a phone that isn't new to it everything that it asks for. */
export function createPermissions(
  system: System,
  questions: Questions,
  { isNew = false, place: allowedPlace }: Allowed,
) {
  function expoPermission(name: string, allowed = granted, isUnasked = isNew) {
    let known: typeof granted = isUnasked ? unasked : allowed;
    return {
      get: async () => known,
      async request() {
        // Android opens its window for a moment also where nothing is left to ask.
        if (known !== unasked && system === 'android') await questions.glance(name);
        if (known !== unasked) return known;
        const answers = { allow: () => allowed, refuse: () => refused };
        known = await questions.ask(`permission: ${name}`, answers);
        return known;
      },
    };
  }
  const place = expoPermission(
    'location',
    allowedPlace === 'roughly' ? { ...granted, accuracy: 'reduced' } : granted,
    isNew || allowedPlace === 'unasked',
  );
  const microphone = expoPermission('microphone');
  const notifications = expoPermission('notifications');
  const photos = expoPermission('photos');
  const camera = expoPermission('camera');

  const known = new Map<string, string>();
  const stateOf = (name: string) => known.get(name) ?? (isNew ? 'denied' : 'granted');
  async function request(names: string[]): Promise<Record<string, string>> {
    const left = names.filter((name) => stateOf(name) === 'denied');
    if (left.length > 0) {
      const answers = Object.fromEntries(ANDROID_ANSWERS.map((each) => [each, () => each]));
      const answer = await questions.ask(`permission: ${left.join()}`, answers);
      for (const name of left) known.set(name, answer);
    }
    return Object.fromEntries(names.map((name) => [name, stateOf(name)]));
  }

  return {
    forPlaces: {
      getForegroundPermissions: place.get,
      requestForegroundPermissions: place.request,
    },
    modules: {
      ExpoAudio: {
        getRecordingPermissionsAsync: microphone.get,
        requestRecordingPermissionsAsync: microphone.request,
      },
      ExpoNotificationPermissionsModule: {
        getPermissionsAsync: notifications.get,
        requestPermissionsAsync: notifications.request,
      },
      ExponentImagePicker: {
        getMediaLibraryPermissionsAsync: photos.get,
        requestMediaLibraryPermissionsAsync: photos.request,
        getCameraPermissionsAsync: camera.get,
        requestCameraPermissionsAsync: camera.request,
      },
      PermissionsAndroid: {
        checkPermission: async (name: string) => stateOf(name) === 'granted',
        shouldShowRequestPermissionRationale: async () => false,
        requestPermission: async (name: string) => (await request([name]))[name],
        requestMultiplePermissions: request,
      },
    } satisfies Modules,
  };
}
