import { useSegments } from 'expo-router';
import { useEffect } from 'react';

import type { ScreenName } from '@/app-state/screens';
import { nameSheet } from '@/platform/sheet-name';

/** What screen readers call the screens that a browser shows as dialogs. */
const NAMES: Record<ScreenName, string> = {
  settings: 'Settings',
  store: 'Store',
  library: 'Library',
  files: 'Files',
  pricing: 'Plans',
  work: 'Work',
  update: 'Update',
  boost: 'Extra usage',
  'reset-notice': 'Usage reset',
  lock: 'Lock this thread',
  'redeem/[code]': 'Redeem a code',
  upgrade: 'Upgrade',
};

/** Names the sheet that is open. */
export function SheetName() {
  const screen = useSegments().slice(1).join('/');
  useEffect(() => {
    if (screen in NAMES) nameSheet(NAMES[screen as ScreenName]);
  }, [screen]);
  return null;
}
