import { useLayoutEffect } from 'react';

import type { useModalView as phone } from './modal-view';

/** All that lies beside an element, up to the dialog that it is in. */
function besides(element: Element): Element[] {
  const parent = element.parentElement;
  if (!parent || element.matches('dialog, body')) return [];
  return [...[...parent.children].filter((child) => child !== element), ...besides(parent)];
}

export const useModalView = ((view, isModal) => {
  useLayoutEffect(() => {
    if (!isModal || !(view.current instanceof Element)) return;
    const others = besides(view.current).filter((other) => !other.hasAttribute('inert'));
    for (const other of others) other.toggleAttribute('inert', true);
    return () => others.forEach((other) => other.removeAttribute('inert'));
  }, [isModal, view]);
}) satisfies typeof phone;
