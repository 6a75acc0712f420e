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

/** In milliseconds: whoever sees that a form has gone stops typing for so long. */
const PAUSE_MS = 800;
/** The secret that was sent last: from where, when, and when somebody typed on nevertheless. */
let sent: { form: OpenForm; at: number; typedAt: number } | null = null;

export const noteSent = (form: OpenForm): void => void (sent = { form, at: performance.now(), typedAt: -Infinity });

export function noteTypedOn(): void {
  if (sent) sent.typedAt = performance.now();
}

/**
 * Whether a key for a form, or for a message if that is null, still belongs to a secret that another form has sent. Nobody
 * begins a message as soon as that, but the next form may have been waited for.
 */
export function isTypedOn(place: OpenForm | null): boolean {
  // It has come back, and takes letters again.
  if (place === sent?.form) sent = null;
  if (!sent) return false;
  const last = place ? sent.typedAt : Math.max(sent.at, sent.typedAt);
  const isOn = performance.now() - last < PAUSE_MS;
  if (isOn) noteTypedOn();
  return isOn;
}

/** Gives what ends it. */
export function openForm(form: OpenForm): () => void {
  forms.set((all) => [...all, form]);
  leadToForm(form);
  return () => {
    forms.set((all) => all.filter((each) => each !== form));
    const focused = focusedIn(form);
    if (!focused) return;
    // Who has sent a secret goes on with the next one. What was settled elsewhere may still be typed for, and takes the keys
    // along: Android would hand them to the field of the messages.
    const next = sent?.form === form && newestForm();
    if (next) focusForm(next);
    else focused.blur();
  };
}
