import type { Ref } from 'react';

import { CODE_LENGTH } from '@/auth/input-checks';
import { digitsIn } from '@/foundation/latin-digits';
import {
  accessibilityLabel,
  keyboardType,
  monospacedDigit,
  onSubmit,
  submitLabel,
  textContentType,
  type Modifiers,
} from '@/kit/modifiers';
import { AS_TYPED } from '@/kit/rows/fields';
import type { TextHolder } from '@/kit/rows/native-text';
import { SecureField, TextField, type FieldHandle } from '@/kit/text-field';

interface FieldProps {
  ref?: Ref<FieldHandle>;
  text: TextHolder;
  /** After each edit. */
  onChange?: () => void;
  /** By the keyboard's return key. */
  onSubmit?: () => void;
  autoFocus?: boolean;
}

const CODE = [
  keyboardType('numeric'),
  textContentType('oneTimeCode'),
  monospacedDigit(),
  submitLabel('done'),
  accessibilityLabel('Verification code'),
];
const EMAIL = [keyboardType('emailAddress'), textContentType('emailAddress'), ...AS_TYPED];
const SECRET = [...AS_TYPED, submitLabel('go')];

/** What a field of the account is set up with. */
const fieldProps = ({ ref, text, onChange, onSubmit: submit, autoFocus }: FieldProps, setUp: Modifiers) => ({
  ref,
  text: text.state,
  autoFocus,
  onTextChange(next: string) {
    text.typed(next);
    onChange?.();
  },
  modifiers: [...setUp, submit && onSubmit(submit)],
});

/** Takes the digits of a code, and hands it on when the last one has come. */
export function CodeField({ onComplete, ...props }: FieldProps & { onComplete: (code: string) => void }) {
  const { text, onChange } = props;
  return (
    <TextField
      {...fieldProps(props, CODE)}
      placeholder={`${CODE_LENGTH}-digit code`}
      onTextChange={(typed) => {
        const code = digitsIn(typed, CODE_LENGTH);
        const isNowComplete = code.length === CODE_LENGTH && text.value.length < CODE_LENGTH;
        if (code === typed) text.typed(code);
        else text.set(code);
        onChange?.();
        if (isNowComplete) onComplete(code);
      }}
    />
  );
}

export const EmailField = ({ returnKey = 'next', ...props }: FieldProps & { returnKey?: 'next' | 'send' }) => (
  <TextField {...fieldProps(props, [...EMAIL, submitLabel(returnKey)])} placeholder="Email" />
);

export const BackupCodeField = (props: FieldProps) => <TextField {...fieldProps(props, SECRET)} placeholder="Backup code" />;

interface PasswordFieldProps extends FieldProps {
  isNew?: boolean;
  placeholder?: string;
}

export const PasswordField = ({ isNew = false, placeholder = 'Password', ...props }: PasswordFieldProps) => (
  <SecureField
    {...fieldProps(props, [textContentType(isNew ? 'newPassword' : 'password'), ...SECRET])}
    placeholder={placeholder}
  />
);
