import { disabled } from '@/kit/modifiers';
import { SettingsPage } from '@/kit/pages/settings-page';
import { ActionRow } from '@/kit/rows/action-row';
import { BARE_ROW } from '@/kit/rows/bare-row';
import { PrimaryButton } from '@/kit/rows/buttons';
import { LineField, ProseField } from '@/kit/rows/fields';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { useAskRemove } from '@/store/ask-remove';
import { useInstalledActions } from '@/store/installed-actions';

import { MAX_SKILL_DESCRIPTION, MAX_SKILL_INSTRUCTIONS, MAX_SKILL_NAME } from './limits';
import { useSkillForm, type SkillFormProps } from './use-skill-form';

/** Writes a skill, or changes one. */
export function SkillForm(props: SkillFormProps) {
  const { skill } = props;
  const { nameRef, descriptionRef, instructionsRef, ...form } = useSkillForm(props);
  const askRemove = useAskRemove(useInstalledActions());
  const { saving, blocked } = form;
  return (
    <SettingsPage title={skill ? 'Skill' : 'New skill'}>
      <Section header={<SectionHeader>Name</SectionHeader>} footer={<SectionFooter error={form.nameError} />}>
        <LineField
          ref={nameRef}
          text={form.name}
          kind="name"
          label="Name"
          placeholder="Weekly report format"
          maxLength={MAX_SKILL_NAME}
          returnKey="next"
          onSubmit={form.focusDescription}
          locked={saving}
        />
      </Section>
      <Section
        header={<SectionHeader>Description</SectionHeader>}
        footer={
          <SectionFooter>
            Optional. Korvu sees the name and description in every chat, and pulls in the full instructions when they seem
            relevant.
          </SectionFooter>
        }
      >
        <ProseField
          ref={descriptionRef}
          text={form.description}
          label="Description"
          placeholder="When should Korvu use this?"
          maxLength={MAX_SKILL_DESCRIPTION}
          lines={4}
          locked={saving}
        />
      </Section>
      <Section header={<SectionHeader>Instructions</SectionHeader>} footer={<SectionFooter error={form.instructionsError} />}>
        <ProseField
          ref={instructionsRef}
          text={form.instructions}
          label="Instructions"
          placeholder="When I ask for a weekly report, structure it as: wins, blockers, next week. Keep it under 300 words."
          maxLength={MAX_SKILL_INSTRUCTIONS}
          least={6}
          lines={16}
          locked={saving}
        />
      </Section>
      <Section footer={<SectionFooter error={blocked} />}>
        <PrimaryButton
          label={skill ? 'Save' : 'Add skill'}
          busy={saving}
          onPress={form.save}
          modifiers={[...BARE_ROW, disabled(blocked !== null)]}
        />
      </Section>
      {skill && (
        <Section>
          <ActionRow
            destructive
            title="Remove skill"
            off={saving}
            onPress={() => askRemove({ kind: 'custom-skill', id: skill.id, name: skill.name }, form.leave)}
          />
        </Section>
      )}
    </SettingsPage>
  );
}
