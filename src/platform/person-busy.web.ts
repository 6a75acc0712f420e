import { focusedField } from './focused-field';
import { topCover } from './page/keys';
import { lastKey } from './page/last-input';
import { isTyping } from './page/typed-on';
import type * as phone from './person-busy';
import { realKeyboard } from './real-keyboard';

/** Who writes pauses for so long. */
const PAUSE_MS = 4000;

/** A field that is merely ready for words is no hindrance where it brings up no keyboard. */
export const isPersonWriting = (() => {
  if (isTyping()) return true;
  const field = focusedField.get() as HTMLInputElement | null;
  if (field) return !realKeyboard.isUsed() || field.value !== '';
  // Their keys are heard by nobody else.
  return document.activeElement?.matches('iframe, [contenteditable]') === true;
}) satisfies typeof phone.isPersonWriting;

export const isPersonBusy = (() =>
  isPersonWriting() || performance.now() - lastKey.at < PAUSE_MS || topCover() instanceof HTMLDialogElement) satisfies typeof phone.isPersonBusy;
