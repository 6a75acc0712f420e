import { useSyncExternalStore } from 'react';

import type { usePageShort as phone } from './page-short';

/** In points: bars of the browser that come and go take less than this, keyboards more. */
const LEAST = 150;

/** The page's greatest height since it has this width. */
const full = { width: 0, height: 0 };

function isShort() {
  const height = Math.min(window.innerHeight, window.visualViewport?.height ?? Infinity);
  const { width } = full;
  if (width !== window.innerWidth) Object.assign(full, { width: window.innerWidth, height });
  full.height = Math.max(full.height, height);
  return full.height - height > LEAST && document.activeElement?.matches('input, textarea') === true;
}

function subscribe(listener: () => void) {
  const changes: [EventTarget | null, string][] = [
    [window, 'resize'],
    [window.visualViewport, 'resize'],
    [document, 'focusin'],
    [document, 'focusout'],
  ];
  for (const [target, name] of changes) target?.addEventListener(name, listener);
  return () => {
    for (const [target, name] of changes) target?.removeEventListener(name, listener);
  };
}

export const usePageShort = (() => useSyncExternalStore(subscribe, isShort, () => false)) satisfies typeof phone;
