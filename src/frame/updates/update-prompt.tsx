import { usePathname } from 'expo-router';
import { useEffect } from 'react';

import { useUpdateState } from '@/app-state/app-update';
import { useOpenWhenFree } from '@/app-state/open-when-free';

import { watchUpdates } from './app-updates';

/** The person first sees the screen that they came for. */
const PROMPT_AFTER_MS = 1200;

/** Opens the update sheet when there is a newer version of the app. */
export function UpdatePrompt() {
  const { phase, demo } = useUpdateState();
  const path = usePathname();
  const isDue = phase === 'available' && !demo && path !== '/update';

  useEffect(watchUpdates, []);
  useOpenWhenFree(isDue ? 'update' : null, PROMPT_AFTER_MS, path);
  return null;
}
