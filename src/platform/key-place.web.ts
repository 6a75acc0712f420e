import type * as phone from './key-place';
import { cameByKeys, hasLostFocus } from './page/focus';
import { isPersonWriting } from './person-busy.web';
import { realKeyboard } from './real-keyboard.web';

export const takeKeys = ((control) => {
  if (control instanceof HTMLElement && hasLostFocus()) control.focus({ preventScroll: true });
}) satisfies typeof phone.takeKeys;

export const passKeys = ((view) => {
  requestAnimationFrame(() => {
    if (!(view.current instanceof HTMLElement)) return;
    takeKeys(view.current.matches('input, textarea') ? view.current : view.current.querySelector('[tabindex="0"]'));
  });
}) satisfies typeof phone.passKeys;

export const leadKeys = ((view) => {
  if (cameByKeys()) passKeys(view);
}) satisfies typeof phone.leadKeys;

export const enterByKeys = (({ current: view }) => {
  if (!(view instanceof HTMLElement)) return false;
  if (!view.contains(document.activeElement)) view.querySelector<HTMLElement>('[tabindex="0"]')?.focus({ preventScroll: true });
  return view.contains(document.activeElement);
}) satisfies typeof phone.enterByKeys;

export const bringKeys = ((field) => {
  if (field instanceof HTMLElement && realKeyboard.isUsed() && !isPersonWriting()) field.focus({ preventScroll: true });
}) satisfies typeof phone.bringKeys;
