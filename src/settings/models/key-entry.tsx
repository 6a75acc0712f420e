import { useConvex } from 'convex/react';

import { isSecurePage } from '@/foundation/secure-page';
import { useColors } from '@/foundation/theme/theme';
import { Button } from '@/kit/button';
import { SecureField } from '@/kit/text-field';

import { openOutsidePage } from '../outside-pages';
import { EntryForm } from './entry-form';
import { connectKey } from './subscription-actions';
import type { SubscriptionRecord } from './subscription-record';
import { useEntry } from './use-entry';

const MAX_KEY_LENGTH = 600;

/** Takes the person's own key. It goes to the backend, and nothing here keeps it. */
export function KeyEntry({ subscription }: { subscription: SubscriptionRecord }) {
  const { maker, state: standing, keyPage, keyLooksLike } = subscription;
  const client = useConvex();
  const { foreground } = useColors();
  const entry = useEntry(
    (key) => connectKey(client, subscription, key),
    'Paste your API key first.',
  );
  const isExpired = standing === 'expired';

  const note = () => {
    if (entry.busy) return 'Checking the key.';
    return isExpired
      ? `${maker} has stopped accepting this key. Replace it to use its models.`
      : `${maker} bills you for replies from its models. They don't use your Korvu plan.`;
  };
  const openKeyPage = (page: string) => openOutsidePage(page, foreground, `Couldn't open ${maker}'s page`);
  return (
    <EntryForm
      entry={entry}
      field={SecureField}
      label="API key"
      placeholder={keyLooksLike ? `${keyLooksLike}…` : 'API key'}
      maxLength={MAX_KEY_LENGTH}
      note={note()}
      action={isExpired ? 'Replace key' : 'Save key'}
    >
      {keyPage && isSecurePage(keyPage) && <Button label="Get a key" onPress={() => openKeyPage(keyPage)} />}
    </EntryForm>
  );
}
