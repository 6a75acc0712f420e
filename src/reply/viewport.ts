import { useSyncExternalStore } from 'react';

import type { RowLayout } from '@/platform/chat-scroll-view';

/** The visible part of a transcript, in points of its content. */
interface ViewportValue {
  offset: number;
  height: number;
}

/** A shorter way of the view is not worth telling. */
const STEP = 48;

export type Viewport = ReturnType<typeof createViewport>;

/** Tells the rows of a transcript what is visible, in coarse steps. */
export function createViewport() {
  let latest: ViewportValue = { offset: 0, height: 0 };
  let published = latest;
  const listeners = new Set<() => void>();

  const set = (offset: number, height: number) => {
    latest = { offset, height };
    if (Math.abs(offset - published.offset) < STEP && height === published.height) return;
    published = latest;
    for (const listener of listeners) listener();
  };

  return {
    set,
    resize: (height: number) => set(latest.offset, height),
    get: () => published,
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}

/** Whether a row lies within a screen of the visible part. One that has no place yet counts as near. */
export function isNear(layout: RowLayout | null, { offset, height }: ViewportValue): boolean {
  if (!layout || height === 0) return true;
  return layout.y <= offset + 2 * height && layout.y + layout.height >= offset - height;
}

/** Follows whether a row is near. `layout` gives where the row stands now. */
export function useNear(viewport: Viewport, layout: { current: RowLayout | null }): boolean {
  const read = () => isNear(layout.current, viewport.get());
  return useSyncExternalStore(viewport.subscribe, read, read);
}
