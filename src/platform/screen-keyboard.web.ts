import { focusedField } from './focused-field';
import { realKeyboard } from './real-keyboard';
import type { screenKeyboardIsUp as phone } from './screen-keyboard';

/** Browsers don't tell, but a device without keys shows its keyboard for every field. */
export const screenKeyboardIsUp = (() => focusedField.get() !== null && !realKeyboard.isUsed()) satisfies typeof phone;
