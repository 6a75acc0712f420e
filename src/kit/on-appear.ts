import { createContext, useContext, useEffect, useRef } from 'react';
import type { View } from 'react-native';

import { useSteadyCallback } from '@/platform/steady-callback';
import { windowRectNow } from '@/platform/view-rects';

/** How far beyond the visible part of a page something already counts as seen, in points. */
const NEAR = 200;

/** What a scrolling page tells of itself to what it holds. */
export interface PageView {
  /** Hears that the page has moved, or that something in it has. Gives the remover. */
  follow(listener: () => void): () => void;
  /** Where the visible part begins and ends in the window, or null before it is laid out. */
  span(): { top: number; bottom: number } | null;
  /** How far it is scrolled. */
  offset(): number;
  scrollTo(offset: number): void;
}

export const PageViewContext = createContext<PageView | null>(null);

/**
 * Runs `onAppear` once, when the view that gets the props first lies in or near what is seen of its page. Outside of every
 * page that is as soon as it is drawn.
 */
export function useOnAppear(onAppear: (() => void) | undefined) {
  const page = useContext(PageViewContext);
  const view = useRef<View>(null);
  const hasAppeared = useRef(false);
  const appear = useSteadyCallback(() => onAppear?.());
  const waits = onAppear !== undefined;

  useEffect(() => {
    if (!waits || hasAppeared.current) return;
    let stop: (() => void) | undefined;
    const look = () => {
      const rect = view.current && windowRectNow(view.current);
      const span = page?.span();
      const isNear = !page || (rect && span && rect.y < span.bottom + NEAR && rect.y + rect.height > span.top - NEAR);
      if (!isNear || hasAppeared.current) return;
      hasAppeared.current = true;
      stop?.();
      appear();
    };
    stop = page?.follow(look);
    look();
    return stop;
  }, [appear, page, waits]);
  return waits ? { ref: view } : undefined;
}
