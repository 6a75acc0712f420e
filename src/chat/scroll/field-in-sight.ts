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
  /** What the bars take up at the top, and the composer above the keyboard. */
  covered: { top: number; foot: number };
}

/** Keeps a field of the transcript, such as that of an edited message, in the room that the keyboard leaves. */
export function useFieldInSight({ page, list, covered }: Views) {
  const writtenIn = useSteadyCallback(() => {
    const field = focusedField.get() as HostInstance | null;
    return field && list.current?.getInnerViewRef()?.contains(field) ? field : null;
  });
  const show = useSteadyCallback((keyboard: number, { animated = false } = {}) => {
    const field = writtenIn();
    const content = list.current?.getInnerViewRef();
    if (!page.current || !content || !field) return;
    const [frame, inner, place] = [page.current, content, field].map(windowRectNow);
    if (!frame || !inner || !place) return;
    const below = place.y + place.height + ROOM - (frame.y + frame.height - keyboard - covered.foot);
    const above = frame.y + covered.top + ROOM - place.y;
    const way = below > 0 ? below : -Math.max(0, above);
    if (way !== 0) list.current?.scrollTo({ y: frame.y - inner.y + way, animated });
  });
  useEffect(() => onKeyboardShown((height) => show(height, { animated: true })), [show]);
  return { isWritten: () => writtenIn() !== null, show };
}
