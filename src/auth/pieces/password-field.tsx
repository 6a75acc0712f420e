import { TextField, type TextFieldProps } from '@/controls/form/text-field';

import { PASSWORD_RULES } from '../input-checks';

interface PasswordFieldProps extends Omit<TextFieldProps, 'secure'> {
  /** Has the system offer to make up and keep a password, in place of filling in a known one. */
  isNew?: boolean;
}

/** The last input of its form: its return key submits. */
export function PasswordField({ isNew = false, ...field }: PasswordFieldProps) {
  return (
    <TextField
      secure
      autoCapitalize="none"
      autoCorrect={false}
      autoComplete={isNew ? 'new-password' : 'current-password'}
      passwordRules={isNew ? PASSWORD_RULES : undefined}
      returnKeyType="go"
      {...field}
    />
  );
}
