import { useRef } from 'react';

import { openLink } from '@/foundation/open-link';
import { useSteadyCallback } from '@/platform/steady-callback';

/** A link opens only right after a touch, and not twice for one. */
const TOUCH_MS = 1500;
const LINK_GAP_MS = 800;

/** Opens the links of a page that nobody vouches for, when the person has pressed them. */
export function usePressedLinks() {
  const touchedAt = useRef(-Infinity);
  const linkedAt = useRef(-Infinity);
  /** `pressed` is null where the web view doesn't say whether the person has just pressed something. */
  const openPressed = useSteadyCallback((href: string, pressed: boolean | null) => {
    const now = performance.now();
    const isAsked = pressed === true || now - touchedAt.current < TOUCH_MS;
    if (!isAsked || now - linkedAt.current < LINK_GAP_MS) return;
    linkedAt.current = now;
    openLink(href);
  });
  const noteTouch = useSteadyCallback(() => {
    touchedAt.current = performance.now();
  });
  return { openPressed, noteTouch };
}
