import type { ExpoConfig } from 'expo/config';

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
  ios: { bundleIdentifier: 'app.xelto', supportsTablet: false },
  android: {
    package: 'app.xelto',
    permissions: [
      'android.permission.POST_NOTIFICATIONS',
      'android.permission.REQUEST_INSTALL_PACKAGES',
    ],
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
      { photosPermission: false, cameraPermission: false, microphonePermission: false },
    ],
    [
      'expo-splash-screen',
      { image: './src/assets/Images/splash.png', imageWidth: 180, backgroundColor: '#101418' },
    ],
  ],
  experiments: { reactCompiler: true, chunking: { mode: 'granular' } } as ExpoConfig['experiments'],
};

export default config;
