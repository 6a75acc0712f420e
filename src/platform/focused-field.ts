import { TextInput, type HostInstance } from 'react-native';

export interface FocusedField {
  /** The field that the keyboard writes into, as events name it. */
  get(): object | null;
  /** Takes the keyboard away from a field. */
  blur(field: object): void;
}

export const focusedField = {
  // Without a field there is none, whatever the type says.
  get: () => (TextInput.State.currentlyFocusedInput() as HostInstance | null) ?? null,
  blur: (field) => TextInput.State.blurTextInput(field as HostInstance),
} satisfies FocusedField;
