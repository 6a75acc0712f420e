import { useLayoutEffect, useRef } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';

import { useSettingsNav } from './settings-nav';

/**
 * For a page that leaves by itself, as after saving. `leave` goes back only from this page, once, and tells whether it
 * did: another page may cover it by then. `alive` is true as long as the page is on the path; what takes its time looks
 * there before it touches the page.
 */
export function useLeavePage(route: string) {
  const { path, pop } = useSettingsNav();
  const onTop = path.at(-1) === route;
  const isOpen = path.includes(route);
  const canLeave = useRef(onTop);
  const alive = useRef(isOpen);
  useLayoutEffect(() => {
    canLeave.current = onTop;
    alive.current = isOpen;
    return () => {
      canLeave.current = false;
      alive.current = false;
    };
  }, [path, onTop, isOpen]);

  const leave = useSteadyCallback(() => {
    if (!canLeave.current) return false;
    canLeave.current = false;
    pop();
    return true;
  });
  return { onTop, alive, leave };
}
