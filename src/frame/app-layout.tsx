import { useAuth } from '@clerk/expo';
import { Redirect, Stack } from 'expo-router';
import { Fragment, useEffect, useState } from 'react';

import { ActivitySync } from '@/activities/activity-sync';
import { noteMove } from '@/app-state/place';
import { SCREENS } from '@/app-state/screens';
import { isAuthPath } from '@/auth/paths';
import { LimitsPrompt } from '@/billing/notices/limits-prompt';
import { HoldRedeemCode, ResumeRedeem } from '@/billing/resume-redeem';
import { SlowPressNote } from '@/controls/slow-press-note';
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
import { ScreenFrame } from './screen-frame';
import { UpdatePrompt } from './updates/update-prompt';

/** The frame of everything a signed-in person sees: the background syncs, once, and the stack of screens. */
export function AppLayout() {
  const { isSignedIn, userId } = useAuth();
  useEffect(() => (isSignedIn ? passOver(isAuthPath) : undefined), [isSignedIn]);
  // The code of a person who has just left is not for the next one.
  const [wasSignedIn, setWasSignedIn] = useState(isSignedIn);
  if (isSignedIn && !wasSignedIn) setWasSignedIn(true);
  if (!isSignedIn) {
    return (
      <>
        {!wasSignedIn && <HoldRedeemCode />}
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
      {/* Only the home screen shows the wallpaper, and says so itself. */}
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
      <SlowPressNote />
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
  return (
    <Stack
      screenListeners={{ focus: noteMove }}
      screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background } }}
      screenLayout={({ route, options, children }) => (
        <ScreenFrame name={route.name} isHeld={options.gestureEnabled === false}>
          {children}
        </ScreenFrame>
      )}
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
  );
}
