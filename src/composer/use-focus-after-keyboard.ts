import { useEffect, useRef } from 'react';

import { onKeyboardTurn } from '@/platform/keyboard';
import { useSteadyCallback } from '@/platform/steady-callback';

/** In milliseconds: the keyboard's move that was told so shortly before belongs to this focus. */
const FRESH_MS = 250;
/** In milliseconds: no keyboard comes with a focus after so long. */
const PATIENCE_MS = 120;

/** Tells of a field's focus together with the keyboard that comes or goes with it. */
export function createFocusReport(report: (isFocused: boolean) => void) {
  let wanted = false;
  let told = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const turnedAt = { coming: -Infinity, going: -Infinity };

  const tell = () => {
    clearTimeout(timer);
    if (told === wanted) return;
    told = wanted;
    report(told);
  };

  return {
    focusChanged(isFocused: boolean) {
      wanted = isFocused;
      clearTimeout(timer);
      if (told === wanted) return;
      const turned = isFocused ? turnedAt.coming : turnedAt.going;
      if (performance.now() - turned < FRESH_MS) tell();
      else timer = setTimeout(tell, PATIENCE_MS);
    },
    keyboardTurned(isComing: boolean) {
      turnedAt[isComing ? 'coming' : 'going'] = performance.now();
      if (wanted === isComing) tell();
    },
    stop: () => clearTimeout(timer),
  };
}

/** Handlers for a text field. */
export function useFocusAfterKeyboard(listener: (isFocused: boolean) => void) {
  const report = useSteadyCallback(listener);
  const focus = useRef<ReturnType<typeof createFocusReport>>(null);
  useEffect(() => {
    const made = createFocusReport((isFocused) => report(isFocused));
    focus.current = made;
    const stopListening = onKeyboardTurn(made.keyboardTurned);
    return () => {
      stopListening();
      made.stop();
    };
  }, [report]);
  return {
    onFocus: () => focus.current?.focusChanged(true),
    onBlur: () => focus.current?.focusChanged(false),
  };
}
