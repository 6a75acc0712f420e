import type { Ref } from 'react';
import type { TextInput, TextStyle } from 'react-native';

import { TextField } from '@/controls/form/text-field';
import { digitsIn } from '@/foundation/latin-digits';

import { CODE_LENGTH } from '../input-checks';

interface CodeFieldProps {
  ref?: Ref<TextInput>;
  /** The digits so far. */
  value: string;
  onChange: (code: string) => void;
  /** Called with the code as soon as its last digit is there. */
  onComplete?: (code: string) => void;
  onSubmitEditing?: () => void;
  error?: string;
  autoFocus?: boolean;
}

/** Takes the digits of a code that was sent, also out of a pasted text. */
export function CodeField({ value, onChange, onComplete, ...field }: CodeFieldProps) {
  const handleChange = (text: string) => {
    const code = digitsIn(text, CODE_LENGTH);
    onChange(code);
    if (code.length === CODE_LENGTH && value.length < CODE_LENGTH) onComplete?.(code);
  };

  return (
    <TextField
      {...field}
      value={value}
      onChangeText={handleChange}
      placeholder={`${CODE_LENGTH}-digit code`}
      accessibilityLabel="Verification code"
      keyboardType="number-pad"
      autoComplete="one-time-code"
      returnKeyType="done"
      inputStyle={value ? DIGITS : EMPTY}
    />
  );
}

const EMPTY: TextStyle = { textAlign: 'center', fontVariant: ['tabular-nums'] };

/** The space after the last digit is made up for before the first one. */
const DIGITS: TextStyle = { ...EMPTY, fontSize: 22, fontWeight: '600', letterSpacing: 8, paddingLeft: 8 };
