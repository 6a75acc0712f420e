import { useEffect, type RefObject } from 'react';
import type { HostInstance, View } from 'react-native';

import type { ChatScrollHandle } from '@/platform/chat-scroll-view';
import { focusedField } from '@/platform/focused-field';
import { onKeyboardShown } from '@/platform/keyboard';
import { useSteadyCallback } from '@/platform/steady-callback';
import { windowRectNow } from '@/platform/view-rects';

/** Between the field and what covers the rest. */
const ROOM = 12;

interface Views {
  page: RefObject<View | null>;
  list: { readonly current: ChatScrollHandle | null };
  /** What the composer takes up above the keyboard. */
  foot: number;
}

/**
 * Scrolls a field of a reply into the room that the keyboard leaves. The transcript itself only makes way for it at its
 * end. Browsers show a field by themselves.
 */
export function useFieldInSight({ page, list, foot }: Views) {
  const show = useSteadyCallback((keyboard: number) => {
    const field = focusedField.get() as HostInstance | null;
    const content = list.current?.getInnerViewRef();
    if (!page.current || !content || !field || !content.contains(field)) return;
    const [frame, inner, place] = [page.current, content, field].map(windowRectNow);
    if (!frame || !inner || !place) return;
    const hidden = place.y + place.height + ROOM - (frame.y + frame.height - keyboard - foot);
    if (hidden > 0) list.current?.scrollTo({ y: frame.y - inner.y + hidden, animated: true });
  });
  useEffect(() => onKeyboardShown((height) => show(height)), [show]);
}
