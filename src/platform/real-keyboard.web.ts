import type { TextInputKeyPressEvent } from 'react-native';

import { isComposed } from './composed-keys';
import type { ListKey, RealKeyboard } from './real-keyboard';

/** Where a mouse is the first way to point, the keyboard has keys. */
const isUsed = () => matchMedia('(hover: hover) and (pointer: fine)').matches;

/** Nothing while a word is composed: its keys are those of the writing system. */
function keyOf({ nativeEvent }: TextInputKeyPressEvent): string | null {
  const event = nativeEvent as unknown as KeyboardEvent;
  return event.shiftKey || isComposed(event) ? null : event.key;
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
  asksToSendLines(event) {
    const { ctrlKey, metaKey } = event.nativeEvent as unknown as KeyboardEvent;
    return keyOf(event) === 'Enter' && (ctrlKey || metaKey);
  },
  asksToLeave: (event: TextInputKeyPressEvent) => keyOf(event) === 'Escape',
  listKey: (event: TextInputKeyPressEvent) => LIST_KEYS.get(keyOf(event)) ?? null,
} satisfies RealKeyboard;
