import { Stack, useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect, useRef } from 'react';

import { updateState, useUpdateState } from '@/app-state/app-update';

import { declineUpdate } from './app-updates';
import { startRehearsal } from './rehearsal';
import { UpdateSheet } from './update-sheet';

/** The update sheet's screen. With `?demo=update` or `?demo=fail` it plays an update that isn't there. */
export function UpdateRoute() {
  const { demo } = useLocalSearchParams<{ demo?: string }>();
  const router = useRouter();
  const { phase } = useUpdateState();
  const hasBegun = useRef(!demo);

  useEffect(() => {
    if (demo) startRehearsal(demo === 'fail' ? 'fail' : 'update');
  }, [demo]);

  useEffect(() => {
    if (phase !== 'none') hasBegun.current = true;
    if (phase !== 'none' || !hasBegun.current) return;
    // When a link to this screen starts the app, the router is ready only after this.
    const timer = setTimeout(() => {
      if (router.canGoBack()) router.back();
    }, 0);
    return () => clearTimeout(timer);
  }, [phase, router]);

  useEffect(() => {
    return () => {
      if (['available', 'failed'].includes(updateState.get().phase)) declineUpdate();
    };
  }, []);

  return (
    <>
      <Stack.Screen options={{ gestureEnabled: phase !== 'downloading' && phase !== 'restarting' }} />
      <UpdateSheet />
    </>
  );
}
