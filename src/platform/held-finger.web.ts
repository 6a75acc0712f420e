import type { keepFinger as phone } from './held-finger';

/** A browser would scroll with a finger that has been held still at first, and take it from the gesture. */
export const keepFinger: typeof phone = (view, isHeld) => {
  const element = view as unknown as HTMLElement;
  const moved = (event: TouchEvent) => {
    if (event.cancelable && isHeld()) event.preventDefault();
  };
  element.addEventListener('touchmove', moved, { passive: false });
  return () => element.removeEventListener('touchmove', moved);
};
