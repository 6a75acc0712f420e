import { useEffect } from 'react';

import type { useMouseSelection as phone } from './mouse-selection';

const isMouse = ({ pointerType }: PointerEvent) => pointerType === 'mouse';

const stop = (event: Event) => event.stopPropagation();

/** Safari has this style only by an older name. */
const nameOf = (style: CSSStyleDeclaration) => ('userSelect' in style ? 'userSelect' : 'webkitUserSelect');

export function userSelectOf(element: Element): string {
  const style = getComputedStyle(element);
  return style[nameOf(style)];
}

function isSelectable(target: EventTarget | null): boolean {
  if (!(target instanceof Element)) return false;
  if (target.closest('input, textarea, [contenteditable]')) return true;
  // Where nothing is said, the element around it decides.
  for (let at: Element | null = target; at; at = at.parentElement) {
    const userSelect = userSelectOf(at);
    if (userSelect !== 'auto') return userSelect !== 'none';
  }
  return true;
}

/** A gesture that hears of a press or a movement captures the pointer, and the selection ends in the first paragraph. */
export const useMouseSelection = ((view) => {
  useEffect(() => {
    const element = view.current as unknown as HTMLElement | null;
    const press = (event: PointerEvent) => {
      if (!isMouse(event) || event.button !== 0 || !isSelectable(event.target)) return;
      event.stopPropagation();
      const released = new AbortController();
      const listening = { capture: true, signal: released.signal };
      addEventListener('pointermove', stop, listening);
      for (const end of ['pointerup', 'pointercancel']) addEventListener(end, () => released.abort(), listening);
    };
    element?.addEventListener('pointerdown', press, true);
    return () => element?.removeEventListener('pointerdown', press, true);
  }, [view]);
}) satisfies typeof phone;

/** Everything in a view can be selected with the mouse. To fingers it stays as it is, as they hold things for menus. */
export function selectsByMouse(view: HTMLElement): () => void {
  const come = (event: PointerEvent) => {
    view.style[nameOf(view.style)] = isMouse(event) ? 'text' : '';
  };
  view.addEventListener('pointerover', come);
  return () => view.removeEventListener('pointerover', come);
}
