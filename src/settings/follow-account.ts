import { useClerk } from '@clerk/expo';
import { useEffect } from 'react';

import { appState } from '@/platform/app-state';

const EVERY_MS = 4000;

/**
 * Brings what the person changes about their account on another device. The sign-in service doesn't tell of it by itself,
 * so it is asked again and again while this is shown and the app is in front.
 */
export function useFollowedAccount(): void {
  const kit = useClerk();
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isAsking = false;
    let isShown = true;
    const ask = async () => {
      clearTimeout(timer);
      if (isAsking || appState.get() !== 'active') return;
      isAsking = true;
      // Without a connection the next try finds it back.
      await kit.user?.reload().catch(() => {});
      isAsking = false;
      if (isShown) timer = setTimeout(() => void ask(), EVERY_MS);
    };
    void ask();
    const stop = appState.subscribe(() => void ask());
    return () => {
      isShown = false;
      clearTimeout(timer);
      stop();
    };
  }, [kit]);
}
