import { useKeyboardContext, useKeyboardHandler } from 'react-native-keyboard-controller';

/**
 * The keyboard as animated values: minus its height, and how far it is open from 0 to 1. Both follow it frame by frame.
 * In a browser they stay 0: the page itself makes room.
 */
export const useKeyboard = () => useKeyboardContext().reanimated;

/** Hears each step of the keyboard's moves on the UI thread. */
export const useKeyboardMoves = useKeyboardHandler;
