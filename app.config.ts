import type { ExpoConfig } from 'expo/config';

import { dependencies } from './react-native.config';

const placesCalls = !('ios' in dependencies['react-native-webrtc'].platforms);

const config: ExpoConfig = {
  name: 'Korvu',
  slug: 'korvu',
  version: '1.0.0',
  scheme: 'korvu',
  orientation: 'default',
  userInterfaceStyle: 'automatic',
  icon: './assets/icon.png',
  ios: {
    bundleIdentifier: 'app.korvu.mobile',
    supportsTablet: true,
    // A call goes on while the phone is locked.
    infoPlist: placesCalls ? { UIBackgroundModes: ['audio'] } : {},
    icon: { light: './assets/icon.png', dark: './assets/icon-dark.png', tinted: './assets/icon-tinted.png' },
  },
  android: {
    package: 'app.korvu.mobile',
    adaptiveIcon: {
      foregroundImage: './assets/icon-android-foreground.png',
      backgroundImage: './assets/icon-android-background.png',
      monochromeImage: './assets/icon-android-monochrome.png',
    },
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/favicon.png' },
  plugins: [
    ['expo-router', { root: 'src/routes', sitemap: false }],
    [
      'expo-splash-screen',
      {
        image: './assets/splash-light.png',
        imageWidth: 76,
        backgroundColor: '#f5f5f4',
        dark: { image: './assets/splash-dark.png', backgroundColor: '#121212' },
      },
    ],
    ['expo-notifications', { icon: './assets/notification-icon.png', color: '#141414', defaultChannel: 'default' }],
    [
      'expo-widgets',
      {
        bundleIdentifier: 'app.korvu.mobile.widgets',
        groupIdentifier: 'group.app.korvu.mobile',
        enablePushNotifications: true,
        frequentUpdates: true,
      },
    ],
    [
      'expo-audio',
      { microphonePermission: 'Korvu turns what you say into words.', enableBackgroundPlayback: false },
    ],
    [
      'expo-image-picker',
      {
        photosPermission: 'Korvu adds the photos that you choose to your messages.',
        cameraPermission: 'Korvu adds the photos that you take to your messages.',
      },
    ],
    [
      'expo-media-library',
      // On Android the app reads no photos but those that the person picks, and shops refuse one that asks for all of them.
      { savePhotosPermission: 'Korvu saves the pictures that you choose to your photos.', granularPermissions: [] },
    ],
    'expo-secure-store',
    'expo-web-browser',
  ],
  runtimeVersion: { policy: 'appVersion' },
  updates: process.env.KORVU_UPDATES_URL ? { url: process.env.KORVU_UPDATES_URL } : { enabled: false },
  extra: { eas: { projectId: process.env.KORVU_PUSH_PROJECT } },
  experiments: { typedRoutes: true, reactCompiler: true },
};

export default config;
