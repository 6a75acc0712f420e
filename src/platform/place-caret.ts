import type { TextInput } from 'react-native';

/** Puts the caret of a text field before a character. */
export const placeCaret = (field: TextInput, caret: number): void => field.setSelection(caret, caret);
