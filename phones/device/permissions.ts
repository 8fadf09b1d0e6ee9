import type { Modules } from './nativeObjects.ts';
import type { Questions } from './questions.ts';
import type { System } from './system.ts';

const permission = { canAskAgain: true, expires: 'never', accuracy: 'full' };
const granted = { ...permission, status: 'granted', granted: true };
const unasked = { ...permission, status: 'undetermined', granted: false };
const refused = { ...permission, status: 'denied', granted: false };
const blocked = { ...refused, canAskAgain: false };

/** An iPhone's own numbers for what is allowed of notifications. */
const IPHONE_STATUS = new Map([unasked, refused, granted].map((each, status) => [each, status]));

const ANDROID_ANSWERS = ['granted', 'denied', 'never_ask_again'];
const PRECISE_PLACE = 'android.permission.ACCESS_FINE_LOCATION';

export interface Allowed {
  /** Whether the app still has to ask for everything. */
  isNew?: boolean;
  /** Where the place isn't allowed as all else. Android's approximate one was chosen for good. */
  place?: 'unasked' | 'roughly';
  /** Where devices nearby aren't: refused for good. */
  bluetooth?: 'refused';
}

/** What the user has allowed the app; on a phone that isn't new to it everything that it asks for. */
export function createPermissions(system: System, questions: Questions, allowed: Allowed) {
  const { isNew = false } = allowed;

  function expoPermission(name: string, known = isNew ? unasked : granted) {
    return {
      get: async () => known,
      now: () => known,
      async request() {
        // Android opens its window for a moment also where nothing is left to ask.
        if (known.granted || !known.canAskAgain) {
          if (system === 'android') await questions.glance(name);
          return known;
        }
        // Only Android asks a second time.
        const isLast = system === 'ios' || known === refused;
        const answers = { allow: () => granted, refuse: () => (isLast ? blocked : refused) };
        known = await questions.ask(`permission: ${name}`, answers);
        return known;
      },
    };
  }
  const roughly = { ...granted, accuracy: 'reduced' };
  const place = expoPermission('location', allowed.place && { unasked, roughly }[allowed.place]);
  const microphone = expoPermission('microphone');
  const notifications = expoPermission('notifications');
  const photos = expoPermission('photos');
  const camera = expoPermission('camera');

  const known = new Map<string, string>();
  function stateOf(name: string): string {
    if (allowed.bluetooth && name.includes('BLUETOOTH')) return 'never_ask_again';
    const isPrecise = place.now().granted && place.now().accuracy === 'full';
    const usual = name === PRECISE_PLACE ? isPrecise : !isNew;
    return known.get(name) ?? (usual ? 'granted' : 'denied');
  }
  async function request(names: string[]): Promise<Record<string, string>> {
    const left = names.filter((name) => stateOf(name) === 'denied');
    if (left.length > 0) {
      const answers = Object.fromEntries(ANDROID_ANSWERS.map((each) => [each, () => each]));
      const answer = await questions.ask(`permission: ${left.join()}`, answers);
      for (const name of left) known.set(name, answer);
    }
    return Object.fromEntries(names.map((name) => [name, stateOf(name)]));
  }

  async function notificationState() {
    if (system === 'android') {
      return stateOf('android.permission.POST_NOTIFICATIONS') === 'granted' ? granted : refused;
    }
    const state = await notifications.get();
    return { ...state, ios: { status: IPHONE_STATUS.get(state) } };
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
        getPermissionsAsync: notificationState,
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
        shouldShowRequestPermissionRationale: async (name: string) => known.get(name) === 'denied',
        requestPermission: async (name: string) => (await request([name]))[name],
        requestMultiplePermissions: request,
      },
    } satisfies Modules,
  };
}
