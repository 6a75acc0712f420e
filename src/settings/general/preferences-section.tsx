import { saveNow } from '@/app-state/save-as-typed';
import { accessibilityLabel, disabled, lineLimit } from '@/kit/modifiers';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { TextField } from '@/kit/text-field';

import { usePreferencesField } from './preferences';

export function PreferencesSection() {
  const { field, maxLength, type, error, isLoading } = usePreferencesField();
  return (
    <Section
      header={<SectionHeader>Your preferences</SectionHeader>}
      footer={<SectionFooter error={error}>What Korvu should know about you. Applied to every thread.</SectionFooter>}
    >
      <TextField
        axis="vertical"
        text={field}
        placeholder="I'm a med student, keep explanations short, no emojis please"
        maxLength={maxLength}
        onTextChange={type}
        onFocusChange={(isFocused) => {
          if (!isFocused) saveNow('preferences');
        }}
        modifiers={[accessibilityLabel('Your preferences'), lineLimit({ min: 4, max: 12 }), disabled(isLoading)]}
      />
    </Section>
  );
}
