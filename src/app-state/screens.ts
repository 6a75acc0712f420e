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

/** The screens that come over the home screen, named as their routes are. */
export const SCREENS = {
  settings: 'modal',
  store: 'modal',
  library: 'modal',
  files: 'tallSheet',
  pricing: 'tallSheet',
  work: 'workSheet',
  update: 'fittedSheet',
  boost: 'fittedSheet',
  'reset-notice': 'fittedSheet',
  lock: 'fittedSheet',
  'redeem/[code]': 'fittedSheet',
  upgrade: 'fittedSheet',
} satisfies Record<string, Presentation>;

export type ScreenName = keyof typeof SCREENS;

/** Opens a screen over the one that is shown. */
export function openScreen(name: ScreenName, params?: Record<string, string>) {
  noteFocusPlace();
  router.push({ pathname: `/${name}`, params } as Href);
}

/** Closes all that lie over the home screen, but for one that holds the person just now. */
export function closeScreens(): void {
  if (router.canDismiss()) router.dismissAll();
}
