import type { ExpoConfig } from 'expo/config';

/** What an iPhone says when the camera is first opened; Android opens its own without asking. */
const CAMERA_USE = {
  en: 'The photo you take stands behind the picture of your workout.',
  fa: 'عکسی که می‌گیری پشت تصویر تمرینت قرار می‌گیرد.',
  ar: 'الصورة التي تلتقطها تظهر خلف صورة تمرينك.',
};
const inSystemDialogs = (text: string) => ({ ios: { NSCameraUsageDescription: text } });

const config: ExpoConfig = {
  name: 'Xelto',
  slug: 'xelto',
  scheme: 'xelto',
  version: '3.14.76',
  platforms: ['android', 'ios', 'web'],
  orientation: 'portrait',
  userInterfaceStyle: 'automatic',
  // The app begins dark; behind its first screen nothing else may shine through.
  backgroundColor: '#2B2B2B',
  icon: './src/assets/Images/icon.png',
  locales: { fa: inSystemDialogs(CAMERA_USE.fa), ar: inSystemDialogs(CAMERA_USE.ar) },
  ios: { bundleIdentifier: 'app.xelto', supportsTablet: false },
  android: {
    package: 'app.xelto',
    permissions: [
      'android.permission.POST_NOTIFICATIONS',
      'android.permission.REQUEST_INSTALL_PACKAGES',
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
    'expo-secure-store',
    [
      'expo-notifications',
      { icon: './src/assets/Images/notification.png', defaultChannel: 'xelto_default' },
    ],
    // The system's own picker hands over the one picture that the user chose.
    [
      'expo-image-picker',
      { photosPermission: false, cameraPermission: CAMERA_USE.en, microphonePermission: false },
    ],
    [
      'expo-splash-screen',
      { image: './src/assets/Images/splash.png', imageWidth: 180, backgroundColor: '#101418' },
    ],
  ],
  experiments: { reactCompiler: true, chunking: { mode: 'granular' } } as ExpoConfig['experiments'],
};

export default config;
