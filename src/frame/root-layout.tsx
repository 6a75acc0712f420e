import { ClerkProvider, useAuth, useClerk } from '@clerk/expo';
import { resourceCache } from '@clerk/expo/resource-cache';
import { tokenCache } from '@clerk/expo/token-cache';
import { Stack } from 'expo-router';
import { DarkTheme, DefaultTheme, ThemeProvider } from 'expo-router/react-navigation';
import { StatusBar } from 'expo-status-bar';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { KeyboardProvider } from 'react-native-keyboard-controller';
import { ReducedMotionConfig, ReduceMotion } from 'react-native-reanimated';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { clerkProxyUrl, clerkPublishableKey, convexUrl } from '@/foundation/build-settings';
import { isReducedMotion, useReducedMotion } from '@/foundation/reduced-motion';
import { useTheme } from '@/foundation/theme/theme';
import { touchGate } from '@/platform/taps';
import { splash } from '@/platform/splash';

import { BackendProvider } from './backend-provider';
import { useForgetOnSignOut } from './forget-on-sign-out';
import { LaunchCurtain } from './launch-curtain';
import { SetupNotice } from './setup-notice';
import { StartupFailure } from './startup-failure';
import { WakeSync } from './wake-sync';

/** What the build lacks, as its title and the setting that mends it. */
const missing = !convexUrl
  ? { title: 'Missing Convex URL', setting: 'EXPO_PUBLIC_CONVEX_URL' }
  : !clerkPublishableKey
    ? { title: 'Missing Clerk publishable key', setting: 'EXPO_PUBLIC_CLERK_PUBLISHABLE_KEY' }
    : undefined;

export function RootLayout() {
  if (missing) return <MissingSetting />;
  return (
    <GestureHandlerRootView style={styles.fill} {...touchGate}>
      <SafeAreaProvider>
        <KeyboardProvider>
          <ClerkProvider
            publishableKey={clerkPublishableKey}
            proxyUrl={clerkProxyUrl}
            tokenCache={tokenCache}
            __experimental_resourceCache={resourceCache}
            updateRequiredViewEnabled={false}
            routerPush={stayPut}
            routerReplace={stayPut}
            {...headless}
          >
            <BackendProvider>
              <WakeSync />
              <RootNavigator />
            </BackendProvider>
          </ClerkProvider>
        </KeyboardProvider>
      </SafeAreaProvider>
    </GestureHandlerRootView>
  );
}

/** The kit would load sign-in screens of its own into the page; its types do not name the switch. */
const headless = { prefetchUI: false } as object;

/**
 * After a sign-out the kit would load the page anew, before anything of the person was forgotten. The app's own layouts
 * lead on.
 */
const stayPut = () => {};

function MissingSetting() {
  useEffect(() => splash.hide(), []);
  return (
    <SetupNotice
      title={missing?.title ?? ''}
      detail={`Set ${missing?.setting} in the mobile app's .env.local file, then restart the bundler.`}
    />
  );
}

/** The animation engine by itself knows the system's wish of the app's start and no later one. */
const WAS_CALM = isReducedMotion();

function RootNavigator() {
  const { isLoaded, isSignedIn } = useAuth();
  // While a person signs out the kit counts as not loaded for a moment. The screens must not go and come for that.
  const [hasLoaded, setHasLoaded] = useState(isLoaded);
  if (isLoaded && !hasLoaded) setHasLoaded(true);
  const failed = useClerk().status === 'error';
  useForgetOnSignOut();
  const calm = useReducedMotion();
  return (
    <>
      {calm !== WAS_CALM && <ReducedMotionConfig mode={calm ? ReduceMotion.Always : ReduceMotion.Never} />}
      {hasLoaded ? <RootStack /> : failed ? <StartupFailure /> : null}
      <LaunchCurtain ready={isLoaded || failed} toHome={isLoaded && isSignedIn} />
    </>
  );
}

function RootStack() {
  const { colors, isDark } = useTheme();
  const base = isDark ? DarkTheme : DefaultTheme;
  const theme = {
    ...base,
    colors: {
      ...base.colors,
      background: colors.background,
      card: colors.surface,
      text: colors.foreground,
      border: colors.hairline,
      primary: colors.primary,
    },
  };
  return (
    <ThemeProvider value={theme}>
      <StatusBar style="auto" />
      <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background } }} />
    </ThemeProvider>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
