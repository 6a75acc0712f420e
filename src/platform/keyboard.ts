import { KeyboardEvents, useKeyboardContext, useKeyboardHandler } from 'react-native-keyboard-controller';

/**
 * The keyboard as animated values: minus its height, and how far it is open from 0 to 1. Both follow it frame by frame.
 * In a browser they stay 0: the page itself makes room.
 */
export const useKeyboard = () => useKeyboardContext().reanimated;

/** Hears each step of the keyboard's moves on the UI thread. */
export const useKeyboardMoves = useKeyboardHandler;

/** Hears the keyboard begin to come and to go. Browsers don't tell. */
export function onKeyboardTurn(listener: (isComing: boolean) => void): () => void {
  const turns = [
    KeyboardEvents.addListener('keyboardWillShow', () => listener(true)),
    KeyboardEvents.addListener('keyboardWillHide', () => listener(false)),
  ];
  return () => turns.forEach((turn) => turn.remove());
}

/** Hears that the keyboard stands, and how high it is. Browsers don't tell. */
export function onKeyboardShown(listener: (height: number) => void): () => void {
  const shown = KeyboardEvents.addListener('keyboardDidShow', ({ height }) => listener(height));
  return () => shown.remove();
}
