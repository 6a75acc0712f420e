import type { TextInputKeyPressEvent } from 'react-native';

/** What a key does in a list beside a text field. */
export type ListKey = 'next' | 'previous' | 'choose' | 'leave';

export interface RealKeyboard {
  /** Whether people type with keys of their own, and no keyboard comes up on the screen. */
  isUsed(): boolean;
  /** Whether a key pressed in a text field asks to send the text. */
  asksToSend(event: TextInputKeyPressEvent): boolean;
  /** The same where the Enter key begins a new line. */
  asksToSendLines(event: TextInputKeyPressEvent): boolean;
  /** Whether it asks to leave the text as it was. */
  asksToLeave(event: TextInputKeyPressEvent): boolean;
  /** Null for all other keys. */
  listKey(event: TextInputKeyPressEvent): ListKey | null;
}

/** Phones don't tell whose return key was pressed, and on the screen's own it begins a new line. */
export const realKeyboard = {
  isUsed: () => false,
  asksToSend: (_event: TextInputKeyPressEvent) => false,
  asksToSendLines: (_event: TextInputKeyPressEvent) => false,
  asksToLeave: (_event: TextInputKeyPressEvent) => false,
  listKey: (_event: TextInputKeyPressEvent) => null,
} satisfies RealKeyboard;
