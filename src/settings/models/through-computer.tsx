import { useConvex } from 'convex/react';

import { stopUsingPlan } from '@/code/computers/device-actions';
import { tellFailure } from '@/foundation/tell-failure';
import { useTask } from '@/foundation/use-task';
import { ActionRow } from '@/kit/rows/action-row';
import { FactRow } from '@/kit/rows/plain-rows';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

import { formatCount } from '../count-of';
import { ShownSwitch } from './connected-plan';
import { LockedRow, TOOLS_STILL_COUNT } from './locked-row';
import type { SubscriptionRecord } from './subscription-record';

interface ThroughComputerProps {
  subscription: SubscriptionRecord;
  device: { name: string };
  /** The person doesn't pay for a plan with Korvu. */
  locked: boolean;
}

/** A plan that one of the person's computers is signed in to, where its replies are made. */
export function ThroughComputer({ subscription, device, locked }: ThroughComputerProps) {
  const { provider, state, plan, tool, modelCount } = subscription;
  const isReady = state === 'ready';
  return (
    <>
      <Section
        footer={
          <SectionFooter>
            {isReady
              ? TOOLS_STILL_COUNT
              : `${tool} isn't signed in on ${device.name} any more. Sign in to it on that computer to use its models.`}
          </SectionFooter>
        }
      >
        <FactRow label="Through" value={device.name} />
        {isReady ? (
          <>
            <FactRow label="Plan" value={plan ?? 'Connected'} />
            <FactRow label="Models" value={formatCount(modelCount)} />
          </>
        ) : (
          <FactRow label="Status" value="Signed out" />
        )}
        {locked ? <LockedRow /> : isReady && <ShownSwitch provider={provider} />}
      </Section>
      <StopUsingSection subscription={subscription} />
    </>
  );
}

function StopUsingSection({ subscription: { provider, name } }: { subscription: SubscriptionRecord }) {
  const client = useConvex();
  const { busy, run } = useTask();
  const stop = async () => {
    const outcome = await stopUsingPlan(client, provider);
    if (outcome.ok) return;
    tellFailure(`Couldn't stop using ${name}`, outcome.message);
  };
  return (
    <Section>
      <ActionRow destructive title={busy ? 'Stopping…' : 'Stop using'} onPress={() => void run(stop)} />
    </Section>
  );
}
