import { Keyboard } from 'react-native';

/** Whether the keyboard stands on the screen. */
export const screenKeyboardIsUp = (): boolean => Keyboard.isVisible();
