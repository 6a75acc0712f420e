import { router, type Href } from 'expo-router';

import { noteFocusPlace } from '@/platform/focus-place';

/** How a screen comes over the home screen. */
export type Presentation =
  /** Covers everything, sliding in from the bottom. */
  | 'modal'
  | 'tallSheet'
  /** Opens halfway, and stays there while its content is scrolled. */
  | 'workSheet'
  /** As tall as what it holds. */
  | 'fittedSheet';

interface Screen {
  presentation: Presentation;
  /** What leads to a screen that doesn't stand yet is out of sight. */
  stands: boolean;
}

/** The screens that come over the home screen, named as their routes are. */
export const SCREENS = {
  settings: { presentation: 'modal', stands: true },
  store: { presentation: 'modal', stands: true },
  library: { presentation: 'modal', stands: true },
  files: { presentation: 'tallSheet', stands: true },
  pricing: { presentation: 'tallSheet', stands: true },
  work: { presentation: 'workSheet', stands: true },
  update: { presentation: 'fittedSheet', stands: true },
  boost: { presentation: 'fittedSheet', stands: true },
  'reset-notice': { presentation: 'fittedSheet', stands: true },
  lock: { presentation: 'fittedSheet', stands: true },
  'redeem/[code]': { presentation: 'fittedSheet', stands: true },
  upgrade: { presentation: 'fittedSheet', stands: true },
} satisfies Record<string, Screen>;

export type ScreenName = keyof typeof SCREENS;

export const screenStands = (name: ScreenName): boolean => SCREENS[name].stands;

/** Opens a screen over the one that is shown. */
export function openScreen(name: ScreenName, params?: Record<string, string>) {
  if (!screenStands(name)) return;
  noteFocusPlace();
  router.push({ pathname: `/${name}`, params } as Href);
}
