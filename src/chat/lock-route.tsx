import { useAuth } from '@clerk/expo';
import { Stack, useRouter } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { useEffect, useState } from 'react';

import { goBackOr } from '@/auth/go-back';
import { takeSavedRows } from '@/blocks/saved-blocks/kept-cache';
import { closeLockRequest, useLockRequest, type LockRequest } from '@/locked/lock-request';
import { LockSheet } from '@/locked/lock-sheet';
import { useLockSetup } from '@/locked/use-lock-setup';
import { onBackButton } from '@/platform/back-button';
import { holdPage } from '@/platform/hold-page';
import { useSteadyCallback } from '@/platform/steady-callback';

import { forgetPlainCopies } from './forget-plain-copies';

/** The screen that locks the thread whose menu has asked for it. */
export function LockRoute() {
  const request = useLockRequest();
  // Later requests are for later sheets.
  const [thread] = useState(request);
  useEffect(() => closeLockRequest, []);
  useEffect(() => {
    if (thread) return;
    // When a link to this screen starts the app, the router is ready only after this.
    const timer = setTimeout(() => goBackOr('/'), 0);
    return () => clearTimeout(timer);
  }, [thread]);
  return thread && <LockSetupScreen thread={thread} />;
}

function LockSetupScreen({ thread }: { thread: LockRequest }) {
  const router = useRouter();
  const { userId } = useAuth();
  const forgetPlainWords = () => {
    takeSavedRows(userId, thread.id, [], true);
    forgetPlainCopies([thread.id]);
  };
  const setup = useLockSetup(thread, forgetPlainWords, () => {
    if (router.canGoBack()) router.back();
  });
  const isHeld = !setup.dismissible;
  usePreventRemove(isHeld, () => {});
  useEffect(() => {
    if (!isHeld) return;
    const ends = [onBackButton(() => true), holdPage()];
    return () => ends.forEach((end) => end());
  }, [isHeld]);
  const hasStepBack = !setup.busy && setup.step === 'password';
  const stepBack = useSteadyCallback(() => {
    setup.toIntro();
    return true;
  });
  useEffect(() => (hasStepBack ? onBackButton(stepBack) : undefined), [hasStepBack, stepBack]);
  return (
    <>
      <Stack.Screen options={{ gestureEnabled: !isHeld }} />
      <LockSheet setup={setup} />
    </>
  );
}
