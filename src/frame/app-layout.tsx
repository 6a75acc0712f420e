import { useAuth } from '@clerk/expo';
import { Redirect, Stack } from 'expo-router';
import { ThemeProvider, useTheme as useNavigationTheme } from 'expo-router/react-navigation';
import { Fragment, useEffect } from 'react';

import { ActivitySync } from '@/activities/activity-sync';
import { SCREENS } from '@/app-state/screens';
import { isAuthPath } from '@/auth/paths';
import { LimitsPrompt } from '@/billing/notices/limits-prompt';
import { HoldRedeemCode, ResumeRedeem } from '@/billing/resume-redeem';
import { SolidGroundContext, useColors } from '@/foundation/theme/theme';
import { passOver } from '@/platform/back-button';
import { keepFocusPlace, returnToFocusPlace } from '@/platform/focus-place';
import { RootOverlayHost } from '@/platform/root-overlay';
import { PullCardFace } from '@/pulls/card/pull-card-face';
import { ChatPullSheet } from '@/pulls/sheet/chat-pull-sheet';
import { PushSync } from '@/push/push-sync';
import { BelowCall } from '@/voice/below-call';
import { EndLeftoverVoiceActivity, VoiceCallHost } from '@/voice/voice-call-host';

import { AppearanceSync } from './appearance-sync';
import { DeviceContextSync } from './device-context-sync';
import { presentationOptions } from './presentations';
import { SheetName } from './sheet-name';
import { UpdatePrompt } from './updates/update-prompt';

/** The frame of everything a signed-in person sees: the background syncs, once, and the stack of screens. */
export function AppLayout() {
  const { isSignedIn, userId } = useAuth();
  useEffect(() => (isSignedIn ? passOver(isAuthPath) : undefined), [isSignedIn]);
  if (!isSignedIn) {
    return (
      <>
        <HoldRedeemCode />
        <Redirect href="/sign-in" />
      </>
    );
  }
  return (
    // Another person finds nothing on the screens that was the former one's.
    <Fragment key={userId}>
      <AppearanceSync />
      <UpdatePrompt />
      <ResumeRedeem />
      <LimitsPrompt />
      <PushSync />
      <ActivitySync />
      <DeviceContextSync />
      <EndLeftoverVoiceActivity />
      <SheetName />
      {/* Only the home screen shows the wallpaper, and says so itself: a browser's sheets ignore a layout of the stack. */}
      <SolidGroundContext value={true}>
        <BelowCall>
          <AppStack />
        </BelowCall>
      </SolidGroundContext>
      <VoiceCallHost
        drawPull={(pull, open) => <PullCardFace pull={pull} open={open} />}
        drawPullSheet={(pull, close) => <ChatPullSheet pull={pull} close={close} />}
      />
      <RootOverlayHost />
    </Fragment>
  );
}

/** The keys go on where they were on a screen, once what has covered it is gone. */
const keysOf = ({ key }: { key: string }) => ({
  blur: () => keepFocusPlace(key),
  focus: () => returnToFocusPlace(key),
});

function AppStack() {
  const colors = useColors();
  const theme = useNavigationTheme();
  return (
    // A browser's sheets know no content style: their ground is that of the navigation.
    <ThemeProvider value={{ ...theme, colors: { ...theme.colors, background: colors.sheet } }}>
      <Stack
        screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background } }}
      >
        <Stack.Screen
          name="index"
          // The link of a sheet gives its parameters to the home screen below, too, whose address would then show them.
          listeners={({ navigation, route }) => ({
            ...keysOf(route),
            focus() {
              returnToFocusPlace(route.key);
              if (route.params) navigation.replaceParams(undefined);
            },
          })}
        />
        {Object.entries(SCREENS).map(([name, presentation]) => (
          <Stack.Screen
            key={name}
            name={name}
            options={presentationOptions(presentation, colors)}
            listeners={({ route }) => keysOf(route)}
          />
        ))}
      </Stack>
    </ThemeProvider>
  );
}
