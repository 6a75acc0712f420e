import { useAuth } from '@clerk/expo';
import { Redirect, Stack } from 'expo-router';

import { useColors } from '@/foundation/theme/theme';

/** The signed-out screens. Someone who is signed in has no business here and is sent home. */
export function AuthLayout() {
  const { isSignedIn } = useAuth();
  const colors = useColors();
  if (isSignedIn) return <Redirect href="/" />;
  return (
    <Stack
      screenOptions={{
        headerShown: false,
        headerBackButtonDisplayMode: 'minimal',
        headerShadowVisible: false,
        headerTransparent: false,
        scrollEdgeEffects: { top: 'soft', bottom: 'automatic', left: 'automatic', right: 'automatic' },
        headerTintColor: colors.foreground,
        contentStyle: { backgroundColor: colors.background },
        animation: 'default',
        gestureEnabled: true,
      }}
    >
      <Stack.Screen name="sign-in" />
      <Stack.Screen name="email" options={{ title: 'Sign in' }} />
      <Stack.Screen name="sign-up" options={{ title: 'Create account' }} />
      <Stack.Screen name="verify-email" options={{ title: 'Verify email' }} />
      <Stack.Screen name="two-step" options={{ title: 'Two-step verification' }} />
      <Stack.Screen name="forgot-password" options={{ title: 'Reset password' }} />
      <Stack.Screen name="reset-password" options={{ title: 'New password' }} />
      <Stack.Screen name="sso-callback" options={{ animation: 'none' }} />
    </Stack>
  );
}
