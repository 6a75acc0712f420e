import { useConvex } from 'convex/react';

import { Button } from '@/kit/button';
import { Section } from '@/kit/section';
import { TextField } from '@/kit/text-field';

import { EntryForm } from './entry-form';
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
  const entry = useEntry(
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
      <EntryForm
        entry={entry}
        field={TextField}
        label="Code"
        placeholder="Code"
        maxLength={MAX_CODE_LENGTH}
        note={`Sign in on ${maker}'s page. It gives you a code at the end. Paste it here.`}
        action="Connect"
      >
        <Button label="Open sign-in page" onPress={() => openMakerSignIn(provider, url)} />
      </EntryForm>
      <CancelSection provider={provider} />
    </>
  );
}
