import type { Ref } from 'react';

import {
  accessibilityLabel,
  autocorrectionDisabled,
  disabled,
  keyboardType,
  lineLimit,
  onSubmit,
  submitLabel,
  textContentType,
  textInputAutocapitalization,
  type Modifiers,
} from '../modifiers';
import { SecureField, TextField, type FieldHandle } from '../text-field';
import type { BegunText } from './begun-text';
import type { TextHolder } from './native-text';

/** For keys, codes and addresses, which the keyboard must leave as they are. */
export const AS_TYPED = [textInputAutocapitalization('never'), autocorrectionDisabled()];
const KINDS = {
  name: [textInputAutocapitalization('sentences')],
  url: [keyboardType('url'), textContentType('URL'), ...AS_TYPED],
  token: AS_TYPED,
} satisfies Record<string, Modifiers>;

interface FieldProps {
  text: Pick<TextHolder, 'state' | 'typed'>;
  /** What screen readers call it: the placeholder may be an example. */
  label: string;
  placeholder: string;
  maxLength?: number;
  onChange?: (text: string) => void;
  locked?: boolean;
}

const noted =
  ({ text, onChange }: Pick<FieldProps, 'text' | 'onChange'>) =>
  (next: string) => {
    text.typed(next);
    onChange?.(next);
  };

interface LineFieldProps extends FieldProps {
  ref?: Ref<FieldHandle>;
  kind: keyof typeof KINDS;
  /** When the field loses the focus. */
  onLeave?: () => void;
  returnKey?: 'done' | 'go' | 'next';
  onSubmit?: () => void;
}

export const LineField = ({
  ref,
  text,
  kind,
  label,
  placeholder,
  maxLength,
  onChange,
  onLeave,
  returnKey = 'done',
  onSubmit: submit,
  locked = false,
}: LineFieldProps) => (
  <TextField
    ref={ref}
    text={text.state}
    placeholder={placeholder}
    maxLength={maxLength}
    onTextChange={noted({ text, onChange })}
    onFocusChange={(isFocused) => {
      if (!isFocused) onLeave?.();
    }}
    modifiers={[accessibilityLabel(label), ...KINDS[kind], submitLabel(returnKey), submit && onSubmit(submit), disabled(locked)]}
  />
);

interface ProseFieldProps extends FieldProps {
  ref?: Ref<FieldHandle>;
  /** Words that a person makes up outlive their page. */
  text: BegunText;
  least?: number;
  lines: number;
}

/** Grows with its text up to so many lines, from the least on. */
export const ProseField = ({
  ref,
  text,
  label,
  placeholder,
  maxLength,
  least = 1,
  lines,
  onChange,
  locked = false,
}: ProseFieldProps) => (
  <TextField
    ref={ref}
    axis="vertical"
    text={text.state}
    placeholder={placeholder}
    maxLength={maxLength}
    onTextChange={noted({ text, onChange })}
    modifiers={[accessibilityLabel(label), lineLimit({ min: least, max: lines }), disabled(locked)]}
  />
);

export const SecretField = ({ text, label, placeholder, maxLength, onChange, locked = false }: FieldProps) => (
  <SecureField
    text={text.state}
    placeholder={placeholder}
    maxLength={maxLength}
    onTextChange={noted({ text, onChange })}
    modifiers={[accessibilityLabel(label), ...AS_TYPED, submitLabel('done'), disabled(locked)]}
  />
);
