import type { TextInput } from 'react-native';

import { createStore, useStorePart } from '@/foundation/store';
import { bringKeys } from '@/platform/key-place';

type Field = Pick<TextInput, 'focus' | 'blur' | 'isFocused'>;

/** A form for a secret, as long as it waits for one: gives its fields, in their order. */
export type OpenForm = () => readonly Field[];

const forms = createStore<readonly OpenForm[]>([]);

/** While there is one, no key may reach a message by itself: it may be part of a password. */
export const newestForm = () => forms.get().at(-1);
export const useNewestForm = () => useStorePart(forms, (all) => all.at(-1));

export const focusForm = (form: OpenForm): void => form()[0]?.focus();

const focusedIn = (form: OpenForm) => form().find((field) => field.isFocused());

/** Has the person go on in a form, unless they write elsewhere. */
export function leadToForm(form: OpenForm): void {
  if (focusedIn(form)) focusForm(form);
  else bringKeys(form()[0] ?? null);
}

/** Gives what ends it. */
export function openForm(form: OpenForm): () => void {
  forms.set((all) => [...all, form]);
  leadToForm(form);
  return () => {
    forms.set((all) => all.filter((each) => each !== form));
    const focused = focusedIn(form);
    if (!focused) return;
    // Android would hand the keyboard of a field that goes to another one: to that of the messages.
    const next = newestForm();
    if (next) focusForm(next);
    else focused.blur();
  };
}
