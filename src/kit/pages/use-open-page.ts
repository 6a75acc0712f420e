/*
 * Remembers the route last asked for, so that presses before the new path has rendered push it
 * once.
 */
import { useLayoutEffect, useRef } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';

import { useSettingsNav } from './settings-nav';

/** Opens a page, once however often it is pressed for. */
export function useOpenPage(): (route: string) => void {
  const { path, push } = useSettingsNav();
  const asked = useRef<string | undefined>(undefined);
  useLayoutEffect(() => {
    // Each new path clears it, so a page that was left can be opened again.
    asked.current = undefined;
  }, [path]);
  return useSteadyCallback((route) => {
    if (route === path.at(-1) || route === asked.current) return;
    asked.current = route;
    push(route);
  });
}
