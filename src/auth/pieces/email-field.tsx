/*
 * Presets a text field for an email address; the caller's props are spread last, so they win over
 * the presets.
 */
import { TextField, type TextFieldProps } from '@/controls/form/text-field';

export function EmailField(props: Omit<TextFieldProps, 'placeholder'>) {
  return (
    <TextField
      placeholder="Email"
      keyboardType="email-address"
      autoComplete="email"
      autoCapitalize="none"
      autoCorrect={false}
      clearButtonMode="while-editing"
      {...props}
    />
  );
}
