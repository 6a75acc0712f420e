import type { ComponentType, ReactNode } from 'react';

import { accessibilityLabel, disabled, onSubmit, submitLabel } from '@/kit/modifiers';
import { BARE_ROW } from '@/kit/rows/bare-row';
import { PrimaryButton } from '@/kit/rows/buttons';
import { AS_TYPED } from '@/kit/rows/fields';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import type { TextFieldProps } from '@/kit/text-field';

import type { useEntry } from './use-entry';

interface EntryFormProps {
  entry: ReturnType<typeof useEntry>;
  field: ComponentType<TextFieldProps>;
  /** What screen readers call it. */
  label: string;
  placeholder: string;
  maxLength: number;
  note: string;
  /** What the button says that sends the text. */
  action: string;
  /** Stands above the field. */
  children?: ReactNode;
}

/** A field for something that is pasted from a maker's page, and the button that sends it. */
export function EntryForm({ entry, field: Field, label, placeholder, maxLength, note, action, children }: EntryFormProps) {
  const { state, busy, error, submit, type } = entry;
  return (
    <>
      <Section footer={<SectionFooter error={error}>{note}</SectionFooter>}>
        {children}
        <Field
          text={state}
          placeholder={placeholder}
          maxLength={maxLength}
          onTextChange={type}
          modifiers={[accessibilityLabel(label), ...AS_TYPED, submitLabel('go'), onSubmit(submit), disabled(busy)]}
        />
      </Section>
      <Section>
        <PrimaryButton label={action} busy={busy} onPress={submit} modifiers={BARE_ROW} />
      </Section>
    </>
  );
}
