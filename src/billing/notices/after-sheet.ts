import type { Href } from 'expo-router';

import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';

/** A screen that opens once the person is back on the home screen. */
export const afterSheet = createStore<Href | null>(null);

forgetOnSignOut('screen after a sheet', () => afterSheet.set(null));

export const USAGE_HREF: Href = '/settings?section=usage' as Href;

/** A sheet that has gone needs this long before the next screen can open. */
export const AFTER_SHEET_MS = 450;

/** The same for a menu of the system's own: the next turn will do. */
export const AFTER_SYSTEM_MENU_MS = 0;
