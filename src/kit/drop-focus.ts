import { focusedField } from '@/platform/focused-field';

/** Takes the keyboard away from the field that is typed in, which would go on writing under the next page. */
export function dropFocus() {
  const field = focusedField.get();
  if (field) focusedField.blur(field);
}
