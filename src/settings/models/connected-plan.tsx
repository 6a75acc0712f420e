import { useConvex } from 'convex/react';

import { agreesTo } from '@/controls/agrees-to';
import { tellFailure } from '@/foundation/tell-failure';
import { useTask } from '@/foundation/use-task';
import { ActionRow } from '@/kit/rows/action-row';
import { FactRow } from '@/kit/rows/plain-rows';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { Toggle } from '@/kit/toggle';
import { setSubscriptionShown } from '@/models/subscriptions';
import { useHiddenSubscriptions } from '@/models/use-subscriptions';

import { formatCount } from '../count-of';
import { LockedRow, TOOLS_STILL_COUNT } from './locked-row';
import { disconnectSubscription } from './subscription-actions';
import type { SubscriptionRecord } from './subscription-record';

/** Whether the composer's picker lists the models of a subscription. */
export const ShownSwitch = ({ provider }: { provider: string }) => (
  <Toggle
    label="Show in model picker"
    isOn={!useHiddenSubscriptions().has(provider)}
    onIsOnChange={(isShown) => setSubscriptionShown(provider, isShown)}
  />
);

export function Connected({ subscription }: { subscription: SubscriptionRecord }) {
  const { provider, connect, hint, plan, modelCount } = subscription;
  return (
    <>
      <Section footer={<SectionFooter>{TOOLS_STILL_COUNT}</SectionFooter>}>
        {connect === 'key' ? (
          <FactRow label="Key" value={hint ? `Ending in ${hint}` : 'Connected'} />
        ) : (
          <FactRow label="Plan" value={plan ?? 'Connected'} />
        )}
        <FactRow label="Models" value={formatCount(modelCount)} />
        <FactRow label="Korvu limits" value="Tools only" />
        <ShownSwitch provider={provider} />
      </Section>
      <DisconnectSection subscription={subscription} />
    </>
  );
}

/** What those see who don't pay for a plan with Korvu. */
export function Locked({ subscription }: { subscription: SubscriptionRecord }) {
  const { state } = subscription;
  const isConnected = state !== 'none';
  return (
    <>
      <Section>
        <FactRow label="Status" value={state === 'expired' ? 'Expired' : isConnected ? 'Connected' : 'Not connected'} />
        <LockedRow />
      </Section>
      {isConnected && <DisconnectSection subscription={subscription} />}
    </>
  );
}

function DisconnectSection({ subscription }: { subscription: SubscriptionRecord }) {
  const { name, connect } = subscription;
  const client = useConvex();
  const { busy, run } = useTask();
  const words =
    connect === 'key'
      ? {
          action: 'Remove key',
          doing: 'Removing…',
          question: 'Remove this key?',
          message: 'Its models leave the model picker. Using them again means adding a key again.',
          answer: 'Remove',
          failure: "Couldn't remove the key",
        }
      : {
          action: 'Disconnect',
          doing: 'Disconnecting…',
          question: `Disconnect ${name}?`,
          message: 'Its models leave the model picker. Connecting it again means signing in again.',
          answer: 'Disconnect',
          failure: `Couldn't disconnect ${name}`,
        };

  const disconnect = async () => {
    const outcome = await disconnectSubscription(client, subscription);
    if (outcome.ok) return;
    tellFailure(words.failure, outcome.message);
  };
  const ask = async () => {
    if (await agreesTo(words.answer, words.question, words.message)) void run(disconnect);
  };
  return (
    <Section>
      <ActionRow destructive title={busy ? words.doing : words.action} onPress={() => void ask()} />
    </Section>
  );
}
