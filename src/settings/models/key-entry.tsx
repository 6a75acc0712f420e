import { useConvex } from 'convex/react';

import { isSecurePage } from '@/foundation/secure-page';
import { tellFailure } from '@/foundation/tell-failure';
import { useColors } from '@/foundation/theme/theme';
import { Button } from '@/kit/button';
import { disabled, onSubmit, submitLabel } from '@/kit/modifiers';
import { BARE_ROW } from '@/kit/rows/bare-row';
import { PrimaryButton } from '@/kit/rows/buttons';
import { AS_TYPED } from '@/kit/rows/fields';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { SecureField } from '@/kit/text-field';
import { openBrowserPage } from '@/platform/browser-session';

import { connectKey } from './subscription-actions';
import type { SubscriptionRecord } from './subscription-record';
import { useEntry } from './use-entry';

const MAX_KEY_LENGTH = 600;

/** Takes the person's own key. It goes to the backend, and nothing here keeps it. */
export function KeyEntry({ subscription }: { subscription: SubscriptionRecord }) {
  const { provider, maker, state: standing, keyPage, keyLooksLike } = subscription;
  const client = useConvex();
  const { foreground } = useColors();
  const { state, busy, error, submit, type } = useEntry(
    (key) => connectKey(client, provider, key),
    'Paste your API key first.',
  );
  const isExpired = standing === 'expired';

  const note = () => {
    if (busy) return 'Checking the key.';
    return isExpired
      ? `${maker} has stopped accepting this key. Replace it to use its models.`
      : `${maker} bills you for replies from its models. They don't use your Korvu plan.`;
  };
  const openKeyPage = (page: string) =>
    void openBrowserPage(page, { controlsColor: foreground, dismissButton: 'done' }).catch(() =>
      tellFailure(`Couldn't open ${maker}'s page`, 'Something went wrong. Try again in a moment.'),
    );
  return (
    <>
      <Section footer={<SectionFooter error={error}>{note()}</SectionFooter>}>
        {keyPage && isSecurePage(keyPage) && <Button label="Get a key" onPress={() => openKeyPage(keyPage)} />}
        <SecureField
          text={state}
          placeholder={keyLooksLike ? `${keyLooksLike}…` : 'API key'}
          maxLength={MAX_KEY_LENGTH}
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
        <PrimaryButton label={isExpired ? 'Replace key' : 'Save key'} busy={busy} onPress={submit} modifiers={BARE_ROW} />
      </Section>
    </>
  );
}
