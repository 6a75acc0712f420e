import { disabled } from '@/kit/modifiers';
import { usePageLateWords } from '@/kit/rows/page-late-words';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { Toggle } from '@/kit/toggle';

import { useMemoryEnabled } from './use-memory-enabled';

export function MemoryToggle() {
  const { enabled, error, setEnabled } = useMemoryEnabled();
  const late = usePageLateWords(enabled === undefined && !error);
  return (
    <Section
      footer={
        <SectionFooter error={error ?? late}>
          Korvu uses what it knows about you and learns from new chats. Turning this off pauses both and deletes nothing.
        </SectionFooter>
      }
    >
      <Toggle
        label="Use memory"
        isOn={enabled ?? true}
        onIsOnChange={setEnabled}
        modifiers={[disabled(enabled === undefined)]}
      />
    </Section>
  );
}
