import { useState, type ReactNode } from 'react';

import { describeConvexError } from '@/foundation/backend/errors';
import { beginningOf } from '@/foundation/beginning-of';
import { fail, succeed } from '@/foundation/haptics';
import { tellFailure } from '@/foundation/tell-failure';
import { useTask } from '@/foundation/use-task';
import { accessibilityLabel, disabled, lineLimit } from '@/kit/modifiers';
import { SettingsPage } from '@/kit/pages/settings-page';
import { useLeavePage } from '@/kit/pages/use-leave-page';
import { BARE_ROW } from '@/kit/rows/bare-row';
import { NEW, useBegunText } from '@/kit/rows/begun-text';
import { PrimaryButton } from '@/kit/rows/buttons';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { TextField } from '@/kit/text-field';

import { isMemoryRefusal, MAX_MEMORY_CONTENT } from './memory-api';

/** So close to the longest text its length is shown. */
const NEAR_LIMIT = 100;

interface MemoryFormProps {
  /** None for a new one. */
  id?: string;
  /** Of the page that shows the form. */
  route: string;
  title: string;
  initial?: string;
  placeholder: string;
  /** Rejects when it couldn't be saved. */
  onSave: (text: string) => Promise<void>;
  /** Rows below the text. */
  options?: ReactNode;
  /** Sections below the button. */
  children?: ReactNode;
}

export function MemoryForm({ id = NEW, route, title, initial, placeholder, onSave, options, children }: MemoryFormProps) {
  const { alive, leave } = useLeavePage(route);
  const text = useBegunText(`memory ${id}`, initial, { isProse: true });
  const { busy, run } = useTask();
  const [error, setError] = useState<string | null>(null);
  const wanted = text.value.trim();
  const canSave = wanted !== '' && wanted !== initial?.trim();

  const save = async () => {
    setError(null);
    const { value } = text;
    try {
      await onSave(beginningOf(wanted, MAX_MEMORY_CONTENT));
      text.saved(value);
      succeed();
      leave();
    } catch (failure) {
      if (isMemoryRefusal(failure)) leave();
      else {
        const words = describeConvexError(failure);
        if (alive.current) {
          fail();
          setError(words);
        } else tellFailure("Couldn't save that memory", words);
      }
    }
  };

  const length = text.value.length;
  return (
    <SettingsPage title={title}>
      <Section
        footer={
          <SectionFooter error={error}>
            {length >= MAX_MEMORY_CONTENT - NEAR_LIMIT ? `${length} / ${MAX_MEMORY_CONTENT}` : null}
          </SectionFooter>
        }
      >
        <TextField
          axis="vertical"
          autoFocus
          text={text.state}
          placeholder={placeholder}
          maxLength={MAX_MEMORY_CONTENT}
          onTextChange={() => setError(null)}
          modifiers={[accessibilityLabel('Memory'), lineLimit({ min: 3, max: 12 }), disabled(busy)]}
        />
        {options}
      </Section>
      <Section>
        <PrimaryButton label="Save" busy={busy} onPress={() => canSave && void run(save)} modifiers={[...BARE_ROW, disabled(!canSave)]} />
      </Section>
      {children}
    </SettingsPage>
  );
}
