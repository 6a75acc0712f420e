import { useConvex } from 'convex/react';

import { openScreen } from '@/app-state/screens';
import { usePaidPlan } from '@/billing/use-billing';
import type { Computer, ComputerPlan } from '@/code/computers/computer';
import { startUsingPlan, stopUsingPlan } from '@/code/computers/device-actions';
import { tellFailure } from '@/foundation/tell-failure';
import { useTask } from '@/foundation/use-task';
import { RowButton } from '@/kit/rows/buttons';
import { RowLabel } from '@/kit/rows/row-label';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { unbrokenFacts } from '@/kit/rows/unbroken-facts';
import { Section } from '@/kit/section';
import { HStack, Spacer } from '@/kit/stacks';

import { useSubscriptionRecords, type SubscriptionRecord } from '../models/subscription-record';
import { planStanding } from './plan-standing';

const LABELS = { stop: 'Stop using', use: 'Use in Korvu', upgrade: 'Upgrade' } as const;

/** The plans of model makers that the computer's own tools are signed in to. */
export function ComputerPlans({ computer }: { computer: Computer }) {
  const { records } = useSubscriptionRecords();
  const { name, plans } = computer;
  if (plans.length === 0) return null;
  return (
    <Section
      header={<SectionHeader>Plans on this computer</SectionHeader>}
      footer={
        <SectionFooter>
          {`Replies on a plan you use are written on ${name}, by its own tool. The sign-in never leaves the computer.`}
        </SectionFooter>
      }
    >
      {plans.map((plan) => (
        <PlanRow
          key={plan.provider}
          computer={computer}
          plan={plan}
          subscription={records.find(({ provider }) => provider === plan.provider)}
        />
      ))}
    </Section>
  );
}

interface PlanRowProps {
  computer: Computer;
  plan: ComputerPlan;
  subscription: SubscriptionRecord | undefined;
}

function PlanRow({ computer, plan, subscription }: PlanRowProps) {
  const client = useConvex();
  const { busy, run } = useTask();
  const isFree = usePaidPlan() === false;
  const { name, description, action } = planStanding(computer, plan, subscription, isFree);

  const change = async () => {
    const stops = action === 'stop';
    const outcome = await (stops
      ? stopUsingPlan(client, plan.provider)
      : startUsingPlan(client, computer.id, plan.provider));
    if (outcome.ok) return;
    tellFailure(stops ? `Couldn't stop using ${name}` : `Couldn't use ${name}`, outcome.message);
  };
  const press = () => {
    if (action === 'upgrade') openScreen('upgrade', { reason: 'subscriptions' });
    else void run(change);
  };
  return (
    <HStack>
      <RowLabel title={name} subtitle={unbrokenFacts(description)} whole />
      <Spacer />
      {action && <RowButton label={LABELS[action]} width={88} busy={busy} onPress={press} />}
    </HStack>
  );
}
