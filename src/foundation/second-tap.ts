import { useRef } from 'react';

/** In milliseconds. */
const DOUBLE_TAP = 400;

/**
 * For a button that does something else after a press, such as "Send", which then stops the reply. The second tap of a
 * double tap does nothing. `face` names what the button does now.
 */
export function useSecondTap(face: string | number) {
  const last = useRef({ face, at: -Infinity });
  return (act: () => void) => {
    if (last.current.face !== face && performance.now() - last.current.at < DOUBLE_TAP) return;
    // Until the screen shows what the press did, people on slow phones press again.
    const press = { face, at: Infinity };
    last.current = press;
    requestAnimationFrame(() => requestAnimationFrame(() => (press.at = performance.now())));
    act();
  };
}
