import { useClerk } from '@clerk/expo';
import { useEffect, useRef } from 'react';

import { useSettingsNav } from '@/kit/pages/settings-nav';
import { appState } from '@/platform/app-state';

/** Seldom enough to cost next to nothing, often enough for two devices side by side. */
const EVERY_MS = 10_000;

/** Only the first page and those of the profile show anything of the account. */
const showsAccount = (route = 'account') => /^account(\/|$)/.test(route);

/**
 * Brings what the person changes about their account on another device. The sign-in service doesn't tell of it by itself.
 * So it is asked when the person comes to see their account, and now and then while they look at it.
 */
export function useFollowedAccount(): void {
  const kit = useClerk();
  const { path } = useSettingsNav();
  const isInSight = showsAccount(path.at(-1));
  const askedAt = useRef(-Infinity);
  useEffect(() => {
    if (!isInSight) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const ask = async () => {
      clearTimeout(timer);
      if (appState.get() !== 'active') return;
      timer = setTimeout(() => void ask(), EVERY_MS);
      askedAt.current = performance.now();
      // Without a connection a later try finds it back.
      await kit.user?.reload().catch(() => {});
    };
    // Who only goes in and out of pages has it already.
    timer = setTimeout(() => void ask(), Math.max(0, askedAt.current + EVERY_MS - performance.now()));
    const stop = appState.subscribe(() => void ask());
    return () => {
      clearTimeout(timer);
      stop();
    };
  }, [kit, isInSight]);
}
