import { useContext, useEffect, useLayoutEffect, useRef, type RefObject } from 'react';
import type { View } from 'react-native';

import { PageViewContext } from '@/kit/on-appear';
import { useSteadyCallback } from '@/platform/steady-callback';
import { windowRectNow } from '@/platform/view-rects';

/**
 * Keeps what is at the top of a page there when the phone is turned, which makes all cards of a list higher or lower.
 * `heights` has those of one column from card to card, for a list as wide as `room`.
 */
export function useKeptPlace(list: RefObject<View | null>, heights: readonly number[], room: number): void {
  const page = useContext(PageViewContext);
  /** The card at the top, which part of it is above, and where the list begins in its page. */
  const place = useRef<{ card: number; part: number; start: number } | null>(null);

  const note = useSteadyCallback(() => {
    const rect = list.current && windowRectNow(list.current);
    const span = page?.span();
    // Its cards don't have their new heights yet.
    if (!page || !rect || !span || Math.round(rect.width) !== room) return;
    let above = span.top - rect.y;
    const start = page.offset() - above;
    const card = heights.findIndex((height) => {
      if (above < height) return true;
      above -= height;
      return false;
    });
    place.current = card < 0 || above < 0 ? null : { card, part: above / heights[card]!, start };
  });
  useEffect(() => page?.follow(note), [page, note]);

  const goBack = useSteadyCallback(() => {
    if (!page || !place.current) return;
    const { card, part, start } = place.current;
    const above = heights.slice(0, card).reduce((sum, height) => sum + height, 0);
    page.scrollTo(start + above + part * (heights[card] ?? 0));
  });
  useLayoutEffect(() => goBack(), [room, goBack]);
}
