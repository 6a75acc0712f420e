import { usePathname } from 'expo-router';
import { useEffect } from 'react';

import { useUpdateState } from '@/app-state/app-update';
import { openScreen } from '@/app-state/screens';

import { watchUpdates } from './app-updates';

/** The person first sees the screen that they came for. */
const PROMPT_AFTER_MS = 1200;

/** Opens the update sheet when there is a newer version of the app. */
export function UpdatePrompt() {
  const { phase, demo } = useUpdateState();
  const path = usePathname();
  const isDue = phase === 'available' && !demo && path !== '/update';

  useEffect(watchUpdates, []);

  useEffect(() => {
    if (!isDue) return;
    const timer = setTimeout(() => openScreen('update'), PROMPT_AFTER_MS);
    return () => clearTimeout(timer);
  }, [isDue, path]);

  return null;
}
