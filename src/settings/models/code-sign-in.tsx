import { useConvex } from 'convex/react';

import { Button } from '@/kit/button';
import { disabled, onSubmit, submitLabel } from '@/kit/modifiers';
import { BARE_ROW } from '@/kit/rows/bare-row';
import { PrimaryButton } from '@/kit/rows/buttons';
import { AS_TYPED } from '@/kit/rows/fields';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { TextField } from '@/kit/text-field';

import { openMakerSignIn } from './sign-in-page';
import { CancelSection, WaitRow } from './sign-in-rows';
import { submitLoginCode } from './subscription-actions';
import type { SubscriptionRecord } from './subscription-record';
import { useEntry } from './use-entry';

const MAX_CODE_LENGTH = 2000;

interface CodeSignInProps {
  subscription: SubscriptionRecord;
  url: string;
  answered: boolean;
}

/** The maker's page ends with a code, which is pasted here. */
export function CodeSignIn({ subscription: { provider, maker }, url, answered }: CodeSignInProps) {
  const client = useConvex();
  const { state, busy, error, submit, type } = useEntry(
    (code) => submitLoginCode(client, provider, code),
    'Paste the code first.',
  );
  if (answered) {
    return (
      <>
        <Section>
          <WaitRow>Checking the code</WaitRow>
        </Section>
        <CancelSection provider={provider} />
      </>
    );
  }
  return (
    <>
      <Section
        footer={
          <SectionFooter error={error}>
            {`Sign in on ${maker}'s page. It gives you a code at the end. Paste it here.`}
          </SectionFooter>
        }
      >
        <Button label="Open sign-in page" onPress={() => openMakerSignIn(provider, url)} />
        <TextField
          text={state}
          placeholder="Code"
          maxLength={MAX_CODE_LENGTH}
          onTextChange={type}
          modifiers={[
            ...AS_TYPED,
            submitLabel('go'),
            onSubmit(submit),
            disabled(busy),
          ]}
        />
      </Section>
      <Section>
        <PrimaryButton label="Connect" busy={busy} onPress={submit} modifiers={BARE_ROW} />
      </Section>
      <CancelSection provider={provider} />
    </>
  );
}
