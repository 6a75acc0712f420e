import { useRef } from 'react';

/** In milliseconds. */
const DOUBLE_TAP = 400;

/**
 * For a button whose press gives it something else to do: who taps twice means the first. `face` names what it does.
 * The second tap on "Send" must not stop the reply.
 */
export function useSecondTap(face: string | number) {
  const last = useRef({ face, at: 0 });
  return (act: () => void) => {
    const at = Date.now();
    if (last.current.face !== face && at - last.current.at < DOUBLE_TAP) return;
    last.current = { face, at };
    act();
  };
}
