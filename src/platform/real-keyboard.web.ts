import type { TextInputKeyPressEvent } from 'react-native';

import type { RealKeyboard } from './real-keyboard';

/** Where a mouse is the first way to point, the keyboard has keys. */
const isUsed = () => matchMedia('(hover: hover) and (pointer: fine)').matches;

/** Safari ends the composing of a word before it tells of the key that did it, which then has this code. */
const COMPOSED = 229;

export const realKeyboard = {
  isUsed,
  asksToSend({ nativeEvent }: TextInputKeyPressEvent) {
    const { key, shiftKey, isComposing, keyCode } = nativeEvent as unknown as KeyboardEvent;
    return key === 'Enter' && !shiftKey && !isComposing && keyCode !== COMPOSED && isUsed();
  },
} satisfies RealKeyboard;
