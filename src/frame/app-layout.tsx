import { useAuth } from '@clerk/expo';
import { Redirect, Stack } from 'expo-router';

import { useColors } from '@/foundation/theme/theme';

import { AppearanceSync } from './appearance-sync';

/** The frame of everything a signed-in person sees: the background syncs, once, and the stack of screens. */
export function AppLayout() {
  const { isSignedIn } = useAuth();
  if (!isSignedIn) return <Redirect href="/sign-in" />;
  return (
    <>
      <AppearanceSync />
      <AppStack />
    </>
  );
}

function AppStack() {
  const colors = useColors();
  return (
    <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background } }}>
      <Stack.Screen name="index" />
    </Stack>
  );
}
