import { usePathname, useRouter } from 'expo-router';
import { useEffect } from 'react';

import { useUpdateState } from '@/app-state/app-update';

import { watchUpdates } from './app-updates';

const UPDATE_HREF = '/update';

/** The person first sees the screen that they came for. */
const PROMPT_AFTER_MS = 1200;

/** Opens the update sheet when there is a newer version of the app. */
export function UpdatePrompt() {
  const { phase, demo } = useUpdateState();
  const router = useRouter();
  const path = usePathname();
  const isDue = phase === 'available' && !demo && path !== UPDATE_HREF;

  useEffect(watchUpdates, []);

  useEffect(() => {
    if (!isDue) return;
    const timer = setTimeout(() => router.push(UPDATE_HREF), PROMPT_AFTER_MS);
    return () => clearTimeout(timer);
  }, [isDue, path, router]);

  return null;
}
