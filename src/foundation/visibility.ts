import { createContext, useContext, useSyncExternalStore } from 'react';
import type { GestureType } from 'react-native-gesture-handler';

import { appState } from '@/platform/app-state';

/** Given by a pager to each page: whether it is the one on screen. The nearest provider decides. */
export const PageShownContext = createContext(true);

/** Given by a long list to each row: whether it lies near the visible part. */
export const RowNearContext = createContext(true);

/** The enclosing pager's swipe. A control with a sideways gesture of its own declares that it blocks this one. */
export const PagerGestureContext = createContext<GestureType | null>(null);

/** Given to a page that may be prepared out of sight: whether the person is on it, and shall hear of it. */
export const PageHeardContext = createContext(true);

export const usePageShown = () => useContext(PageShownContext);
export const usePageHeard = () => [useContext(PageShownContext), useContext(PageHeardContext)].every(Boolean);
export const useRowNear = () => useContext(RowNearContext);
export const usePagerGesture = () => useContext(PagerGestureContext);

const isAppActive = () => appState.get() === 'active';

/** Whether the app is in the foreground and takes touches. */
export const useAppActive = () => useSyncExternalStore(appState.subscribe, isAppActive, isAppActive);

/** Whether looping motion can be seen at all. It stops as soon as this turns false. */
export function useMotionVisible() {
  const isActive = useAppActive();
  const isShown = usePageShown();
  const isNear = useRowNear();
  return isActive && isShown && isNear;
}
