import { useState } from 'react';

import { useNativeState, type NativeState } from '../native-state';

/** The text of a field, and the page's own copy of it. */
export interface TextHolder {
  state: NativeState<string>;
  value: string;
  /** Notes what the field shows already. */
  typed: (text: string) => void;
  /** Has the field show a text. */
  set: (text: string) => void;
}

/** Made once: later values of `initial` change nothing. `isKept`: whoever hears what is typed keeps it when the field goes. */
export function useNativeText(initial = '', isKept = false): TextHolder {
  const state = useNativeState(initial, isKept);
  const [value, typed] = useState(initial);
  const [set] = useState(() => (text: string) => {
    state.set(text);
    typed(text);
  });
  return { state, value, typed, set };
}
