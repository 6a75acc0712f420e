import type { ExpoConfig } from 'expo/config';

const config: ExpoConfig = {
  name: 'Korvu',
  slug: 'korvu',
  version: '1.0.0',
  scheme: 'korvu',
  orientation: 'portrait',
  userInterfaceStyle: 'automatic',
  ios: { bundleIdentifier: 'app.korvu.mobile', supportsTablet: true },
  android: { package: 'app.korvu.mobile' },
  web: { bundler: 'metro', output: 'single' },
  plugins: [
    ['expo-router', { root: 'src/routes' }],
    'expo-secure-store',
    'expo-web-browser',
  ],
  experiments: { typedRoutes: true, reactCompiler: true },
};

export default config;
