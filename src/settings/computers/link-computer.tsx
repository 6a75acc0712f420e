import { cleanLinkCode, linkCodeInField } from '@/code/computers/link-code';
import type { LinkState } from '@/code/computers/link-form';
import { platformName } from '@/code/computers/computer-words';
import {
  accessibilityLabel,
  autocorrectionDisabled,
  disabled,
  font,
  textInputAutocapitalization,
} from '@/kit/modifiers';
import { ProgressView } from '@/kit/progress-view';
import { QuietActionRow } from '@/kit/rows/action-row';
import { useNativeText } from '@/kit/rows/native-text';
import { RowLabel } from '@/kit/rows/row-label';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { HStack } from '@/kit/stacks';
import { Text } from '@/kit/text';
import { TextField } from '@/kit/text-field';
import { holdTouchesHere } from '@/platform/taps';

import { useLinkForm } from './use-link-form';

/** More than a code has, so that one can be pasted with what stands around it. */
const MAX_TYPED = 24;
const CODE_FIELD = [
  accessibilityLabel('Code'),
  textInputAutocapitalization('characters'),
  autocorrectionDisabled(),
  font({ textStyle: 'body', design: 'monospaced' }),
];

export function LinkComputer() {
  const field = useNativeText();
  const { state, type, approve, cancel } = useLinkForm(() => {
    // The question goes, and the computers move up: the second tap of two would open one.
    holdTouchesHere();
    field.set('');
  });
  const isApproving = state.step === 'approving';

  const typed = (text: string) => {
    const shown = linkCodeInField(field.value, text);
    if (shown === text) field.typed(text);
    else field.set(shown);
    type(cleanLinkCode(text));
  };
  return (
    <Section header={<SectionHeader>Link a computer</SectionHeader>} footer={<Status state={state} />}>
      <TextField
        text={field.state}
        placeholder="Code"
        maxLength={MAX_TYPED}
        onTextChange={typed}
        modifiers={[...CODE_FIELD, disabled(isApproving)]}
      />
      {(state.step === 'found' || isApproving) && (
        <>
          <RowLabelled
            title={`Link ${state.link.name} (${platformName(state.link.platform)})?`}
            subtitle="Only link a computer you're using right now, with this code showing in its Korvu app."
          />
          <QuietActionRow title={`Link ${state.link.name}`} busy={isApproving} onPress={approve} />
          <QuietActionRow title="Don't link" unavailable={isApproving} onPress={cancel} />
        </>
      )}
    </Section>
  );
}

const RowLabelled = (props: { title: string; subtitle: string }) => (
  <HStack>
    <RowLabel {...props} whole />
  </HStack>
);

function Status({ state }: { state: LinkState }) {
  const error = state.step === 'typing' || state.step === 'found' ? state.error : undefined;
  return <SectionFooter error={error}>{statusOf(state)}</SectionFooter>;
}

function statusOf(state: LinkState) {
  if (state.step === 'linking') return `Linking ${state.name}…`;
  if (state.step !== 'checking') {
    return 'Open Korvu on your computer, choose Link this computer, and enter the code it shows.';
  }
  return (
    <HStack spacing={8}>
      <ProgressView />
      <Text>Checking the code</Text>
    </HStack>
  );
}
