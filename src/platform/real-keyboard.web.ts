import type { TextInputKeyPressEvent } from 'react-native';

import type { ListKey, RealKeyboard } from './real-keyboard';

/** Where a mouse is the first way to point, the keyboard has keys. */
const isUsed = () => matchMedia('(hover: hover) and (pointer: fine)').matches;

/** Safari ends the composing of a word before it tells of the key that did it, which then has this code. */
const COMPOSED = 229;

/** Nothing while a word is composed: its keys are those of the writing system. */
function keyOf({ nativeEvent }: TextInputKeyPressEvent): string | null {
  const { key, shiftKey, isComposing, keyCode } = nativeEvent as unknown as KeyboardEvent;
  return shiftKey || isComposing || keyCode === COMPOSED ? null : key;
}

const LIST_KEYS = new Map<string | null, ListKey>([
  ['ArrowDown', 'next'],
  ['ArrowUp', 'previous'],
  ['Enter', 'choose'],
  ['Escape', 'leave'],
]);

export const realKeyboard = {
  isUsed,
  asksToSend: (event: TextInputKeyPressEvent) => keyOf(event) === 'Enter' && isUsed(),
  asksToLeave: (event: TextInputKeyPressEvent) => keyOf(event) === 'Escape',
  listKey: (event: TextInputKeyPressEvent) => LIST_KEYS.get(keyOf(event)) ?? null,
} satisfies RealKeyboard;
