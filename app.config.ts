import { readFileSync } from 'node:fs';
import type { ExpoConfig } from 'expo/config';
import {
  AndroidConfig,
  withAndroidManifest,
  withAppBuildGradle,
  withGradleProperties,
  withInfoPlist,
  withMainActivity,
} from 'expo/config-plugins';
import { version } from './package.json';

/** Why the app wants what an iPhone asks the user for; Android has its own words. */
const USES = {
  en: {
    camera: 'The photo you take stands behind the picture of your workout.',
    photos: 'Photos that you choose become your profile picture or go with your workouts.',
    savedPhotos: 'The picture of your workout is put among your photos.',
    microphone: 'What you say is written down, such as a workout to plan.',
    bluetooth: 'Your sensors, watch, bike computer and ring send their readings and workouts.',
    location: 'Workouts that you record get their route, speed and distance from it.',
  },
  fa: {
    camera: 'عکسی که می‌گیری پشت تصویر تمرینت قرار می‌گیرد.',
    photos: 'عکس‌هایی که انتخاب می‌کنی تصویر پروفایلت می‌شوند یا همراه تمرین‌هایت می‌آیند.',
    savedPhotos: 'تصویر تمرینت کنار عکس‌هایت ذخیره می‌شود.',
    microphone: 'آنچه می‌گویی نوشته می‌شود، مثلاً تمرینی که باید برنامه‌ریزی شود.',
    bluetooth: 'حسگرها، ساعت، کیلومترشمار و حلقه‌ات داده‌ها و تمرین‌هایشان را می‌فرستند.',
    location: 'مسیر، سرعت و مسافت تمرین‌هایی که ضبط می‌کنی از آن به دست می‌آید.',
  },
  ar: {
    camera: 'الصورة التي تلتقطها تظهر خلف صورة تمرينك.',
    photos: 'الصور التي تختارها تصبح صورة ملفك الشخصي أو تُرفق بتمارينك.',
    savedPhotos: 'تُحفظ صورة تمرينك بين صورك.',
    microphone: 'يُكتب ما تقوله، مثل تمرين تريد التخطيط له.',
    bluetooth: 'ترسل مستشعراتك وساعتك وحاسوب دراجتك وخاتمك قراءاتها وتمارينها.',
    location: 'منه يأتي مسار التمارين التي تسجلها وسرعتها ومسافتها.',
  },
};
const inSystemDialogs = (uses: (typeof USES)['en']) => ({
  ios: {
    NSCameraUsageDescription: uses.camera,
    NSPhotoLibraryUsageDescription: uses.photos,
    NSPhotoLibraryAddUsageDescription: uses.savedPhotos,
    NSMicrophoneUsageDescription: uses.microphone,
    NSBluetoothAlwaysUsageDescription: uses.bluetooth,
    NSLocationWhenInUseUsageDescription: uses.location,
    NSLocationAlwaysAndWhenInUseUsageDescription: uses.location,
  },
});

/** What the app sends to its server, and needs there. In the App Store the publisher states the same. */
const SENT = [
  'PreciseLocation',
  'Fitness',
  'Health',
  'Name',
  'PhoneNumber',
  'EmailAddress',
  'PhotosorVideos',
  'AudioData',
].map((type) => ({
  NSPrivacyCollectedDataType: `NSPrivacyCollectedDataType${type}`,
  NSPrivacyCollectedDataTypeLinked: true,
  NSPrivacyCollectedDataTypeTracking: false,
  NSPrivacyCollectedDataTypePurposes: ['NSPrivacyCollectedDataTypePurposeAppFunctionality'],
}));

const [major = 0, minor = 0, patch = 0] = version.split('.').map(Number);
/** As updates count versions. Phones and stores take a build only over one with a lower number. */
const BUILD = major * 10_000 + minor * 100 + patch;

const config: ExpoConfig = {
  name: 'Xelto',
  slug: 'xelto',
  scheme: 'xelto',
  version,
  platforms: ['android', 'ios', 'web'],
  orientation: 'portrait',
  userInterfaceStyle: 'automatic',
  // The app begins dark; behind its first screen nothing else may shine through.
  backgroundColor: '#2B2B2B',
  icon: './src/assets/Images/icon.png',
  locales: { fa: inSystemDialogs(USES.fa), ar: inSystemDialogs(USES.ar) },
  ios: {
    // Phones know the app that people have by this alone: under another id a build would stand beside it.
    bundleIdentifier: 'com.xelto',
    appleTeamId: process.env.APPLE_TEAM_ID || undefined,
    buildNumber: String(BUILD),
    supportsTablet: false,
    privacyManifests: { NSPrivacyCollectedDataTypes: SENT },
    infoPlist: {
      // The cues of a workout sound behind a locked screen too.
      UIBackgroundModes: ['audio'],
      // Without it "Save Image", which the system offers for a shared picture, ends the app.
      NSPhotoLibraryAddUsageDescription: USES.en.savedPhotos,
    },
  },
  android: {
    package: 'com.xelto',
    versionCode: BUILD,
    // Without it the messaging service knows no such app, and sends it nothing.
    googleServicesFile: process.env.GOOGLE_SERVICES_FILE || undefined,
    permissions: [
      'android.permission.POST_NOTIFICATIONS',
      'android.permission.REQUEST_INSTALL_PACKAGES',
      'android.permission.FOREGROUND_SERVICE_CONNECTED_DEVICE',
      'android.permission.WAKE_LOCK',
    ],
    // An app that names it may open the phone's camera only after asking for it.
    blockedPermissions: ['android.permission.CAMERA'],
    // Values are encrypted under a key that stays on the phone: a backup could never be read.
    allowBackup: false,
    adaptiveIcon: {
      foregroundImage: './src/assets/Images/icon-foreground.png',
      backgroundColor: '#101418',
    },
  },
  web: { bundler: 'metro', output: 'single', favicon: './src/assets/Images/icon.png' },
  plugins: [
    'expo-font',
    // Screens mirror themselves; the phone must not do it a second time.
    ['expo-localization', { supportsRTL: false }],
    ['expo-secure-store', { faceIDPermission: false }],
    // Recordings lie encrypted: routes begin at home. Ready-made parts for iPhones encrypt nothing, so
    // package.json has them built here.
    ['expo-sqlite', { useSQLCipher: true, enableFTS: false }],
    [
      'expo-notifications',
      {
        icon: './src/assets/Images/notification.png',
        largeIcon: './src/assets/Images/icon.png',
        defaultChannel: 'xelto_default',
      },
    ],
    // The system's own picker hands over what the user chose without asking, yet the App Store wants a
    // reason from every app that could ask. Refused here, the microphone would be out of reach for all.
    [
      'expo-image-picker',
      {
        photosPermission: USES.en.photos,
        cameraPermission: USES.en.camera,
        microphonePermission: USES.en.microphone,
      },
    ],
    // Since Android 12 devices are found without the place. Recordings go on behind a locked screen.
    [
      'react-native-ble-plx',
      {
        modes: ['central'],
        neverForLocation: true,
        bluetoothAlwaysPermission: USES.en.bluetooth,
      },
    ],
    [
      'expo-location',
      {
        locationWhenInUsePermission: USES.en.location,
        locationAlwaysPermission: false,
        // Nobody is asked for it. The map's library names it, and the App Store then wants a reason.
        locationAlwaysAndWhenInUsePermission: USES.en.location,
        locationFullAccuracyPermission: false,
        motionUsagePermission: false,
        isIosBackgroundLocationEnabled: true,
        isAndroidForegroundServiceEnabled: true,
      },
    ],
    '@maplibre/maplibre-react-native',
    ['expo-audio', { microphonePermission: USES.en.microphone, enableBackgroundPlayback: false }],
    [
      'expo-splash-screen',
      { image: './src/assets/Images/splash.png', imageWidth: 180, backgroundColor: '#101418' },
    ],
  ],
  experiments: { reactCompiler: true, chunking: { mode: 'granular' } } as ExpoConfig['experiments'],
};

const PACKAGE_MANIFEST = 'node_modules/expo-notifications/android/src/main/AndroidManifest.xml';
/** What the package calls its receiver by. */
const NOTIFICATION = 'expo.modules.notifications.NOTIFICATION_EVENT';

withAndroidManifest(config, (built) => {
  const { manifest } = built.modResults;
  // Developers alone see something over other apps. Their builds name it themselves, unless it is blocked.
  manifest['uses-permission'] = manifest['uses-permission']?.filter(
    ({ $ }) => $['android:name'] !== 'android.permission.SYSTEM_ALERT_WINDOW',
  );
  for (const { $ } of manifest['uses-permission'] ?? []) {
    // Packages that only look for sensors need the place on old systems alone. Recordings always do.
    if (/ACCESS_\w+_LOCATION/.test($['android:name'])) {
      Object.assign($, { 'tools:remove': 'android:maxSdkVersion' });
    }
  }
  // That for Bluetooth declares the place a second time, up to Android 11: the store takes no such app.
  for (const { $ } of manifest['uses-permission-sdk-23'] ?? []) {
    $['tools:node'] = 'remove';
  }
  // Android makes the window anew for whatever isn't named, and what was typed there is gone.
  const activity = AndroidConfig.Manifest.getMainActivityOrThrow(built.modResults).$;
  activity['android:configChanges'] += '|fontScale|navigation';
  const application = AndroidConfig.Manifest.getMainApplicationOrThrow(built.modResults);
  application.service = [
    ...(application.service ?? []),
    {
      $: {
        'android:name': 'com.asterinet.react.bgactions.RNBackgroundActionsTask',
        // Android starts a service only as what its manifest says it is.
        'android:foregroundServiceType': 'location|connectedDevice',
      },
    },
  ];
  if (!readFileSync(PACKAGE_MANIFEST, 'utf8').includes(NOTIFICATION)) {
    throw new Error('Nothing would reach MessageReceiver');
  }
  application.receiver = [
    ...(application.receiver ?? []),
    {
      // In place of the package's own, whose priority is lower.
      $: { 'android:name': '.MessageReceiver', 'android:exported': 'false' },
      'intent-filter': [{ action: [{ $: { 'android:name': NOTIFICATION } }] }],
    },
  ];
  return built;
});

withAppBuildGradle(config, (built) => {
  built.modResults.contents += "\napply from: '../../native/android/app.gradle'\n";
  return built;
});

withGradleProperties(config, (built) => {
  // The package for session replay may share its name with the library that it brings: a warning, no error.
  built.modResults.push({ type: 'property', key: 'android.uniquePackageNames', value: 'false' });
  // Where earlier versions keep more than the usual 6 MB of small values, no new one could be written.
  built.modResults.push({ type: 'property', key: 'AsyncStorage_db_size_in_MB', value: '50' });
  return built;
});

withMainActivity(config, (built) => {
  const { modResults } = built;
  const generated = modResults.contents;
  modResults.contents = generated.replace(': ReactActivity()', ': LinkActivity()');
  if (modResults.contents === generated) {
    throw new Error(
      'MainActivity would miss early links: mend app.config.ts, or run prebuild without --no-clean',
    );
  }
  return built;
});

withInfoPlist(config, (built) => {
  // A package asks for it; an iPhone never wakes this app to fetch something.
  const modes = built.modResults.UIBackgroundModes ?? [];
  built.modResults.UIBackgroundModes = modes.filter((mode) => mode !== 'fetch');
  return built;
});

export default config;
