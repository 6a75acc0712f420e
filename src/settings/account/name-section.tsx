import type { UserResource } from '@clerk/expo/types';

import {
  autocorrectionDisabled,
  onSubmit,
  submitLabel,
  textContentType,
  textInputAutocapitalization,
} from '@/kit/modifiers';
import type { BegunText } from '@/kit/rows/begun-text';
import { Section } from '@/kit/section';
import { TextField } from '@/kit/text-field';

import { useNameFields } from './use-name-fields';

const MAX_NAME_LENGTH = 60;

export function NameSection({ user }: { user: UserResource }) {
  const { first, last, commit } = useNameFields(user);
  return (
    <Section>
      <NameField text={first} placeholder="First name" contentType="givenName" commit={commit} />
      <NameField text={last} placeholder="Last name" contentType="familyName" commit={commit} />
    </Section>
  );
}

interface NameFieldProps {
  text: BegunText;
  placeholder: string;
  contentType: string;
  commit: () => Promise<void>;
}

const NameField = ({ text, placeholder, contentType, commit }: NameFieldProps) => (
  <TextField
    text={text.state}
    placeholder={placeholder}
    maxLength={MAX_NAME_LENGTH}
    onTextChange={text.typed}
    onFocusChange={(isFocused) => {
      if (!isFocused) void commit();
    }}
    modifiers={[
      textContentType(contentType),
      textInputAutocapitalization('words'),
      autocorrectionDisabled(),
      submitLabel('done'),
      onSubmit(() => void commit()),
    ]}
  />
);
