import { useRef } from 'react';

/** In milliseconds. */
const DOUBLE_TAP = 400;

/**
 * For a button that does something else after a press, such as "Send", which then stops the reply. The second tap of a
 * double tap does nothing. `face` names what the button does now.
 */
export function useSecondTap(face: string | number) {
  const last = useRef({ face, at: 0 });
  return (act: () => void) => {
    const at = performance.now();
    if (last.current.face !== face && at - last.current.at < DOUBLE_TAP) return;
    last.current = { face, at };
    act();
  };
}
