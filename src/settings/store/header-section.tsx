/*
 * Draws the name, the value and the remove button of one header. It holds no draft of its own:
 * edits go up through onEdit with the draft's id, and come back in as a new draft.
 */
import { memo } from 'react';

import { ActionRow } from '@/kit/rows/action-row';
import { LineField, SecretField } from '@/kit/rows/fields';
import { useNativeText } from '@/kit/rows/native-text';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

import { keepsSavedValue, type HeaderDraft } from './header-drafts';
import { MAX_HEADER_NAME, MAX_HEADER_VALUE } from './limits';

interface HeaderSectionProps {
  draft: HeaderDraft;
  title: string;
  error: string | null;
  locked: boolean;
  /**
   * Both callbacks take the id, so a parent can pass the same two functions to every section, and
   * memo can then skip the sections whose draft didn't change.
   */
  onEdit: (id: string, change: Partial<Pick<HeaderDraft, 'name' | 'value'>>) => void;
  onRemove: (id: string) => void;
}

/** One header that goes with every call of a server. */
export const HeaderSection = memo(function HeaderSection({ draft, title, error, locked, onEdit, onRemove }: HeaderSectionProps) {
  const name = useNativeText(draft.name, true);
  const value = useNativeText(draft.value, true);
  // The value's placeholder follows the name. With "Token" saved, renaming it to "Token2" turns
  // "Saved" into "Value", since the saved value belongs to the old name.
  return (
    <Section header={<SectionHeader>{title}</SectionHeader>} footer={<SectionFooter error={error} />}>
      <LineField
        text={name}
        kind="token"
        label={`${title} name`}
        placeholder="Name"
        maxLength={MAX_HEADER_NAME}
        onChange={(text) => onEdit(draft.id, { name: text })}
        locked={locked}
      />
      <SecretField
        text={value}
        label={`${title} value`}
        placeholder={keepsSavedValue(draft) ? 'Saved. Leave empty to keep it.' : 'Value'}
        maxLength={MAX_HEADER_VALUE}
        onChange={(text) => onEdit(draft.id, { value: text })}
        locked={locked}
      />
      <ActionRow destructive title="Remove header" off={locked} onPress={() => onRemove(draft.id)} />
    </Section>
  );
});
