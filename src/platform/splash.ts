import * as SplashScreen from 'expo-splash-screen';

/** The phone's own splash screen, which covers the app until the launch curtain has drawn the same picture. */
export const splash = {
  keepUp: () => void SplashScreen.preventAutoHideAsync().catch(() => {}),
  vanishAtOnce: () => quietly(() => SplashScreen.setOptions({ duration: 0, fade: false })),
  hide: () => quietly(SplashScreen.hide),
};

/** The app starts whatever the phone makes of its splash screen. */
function quietly(act: () => void) {
  try {
    act();
  } catch {
    // A splash that refuses goes by itself.
  }
}
