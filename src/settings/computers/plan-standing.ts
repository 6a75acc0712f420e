import type { Computer, ComputerPlan } from '@/code/computers/computer';
import { counted } from '@/foundation/counted';

import type { SubscriptionRecord } from '../models/subscription-record';

interface PlanStanding {
  name: string;
  description: string;
  action?: 'stop' | 'use' | 'upgrade';
}

type Subscription = Pick<SubscriptionRecord, 'name' | 'state' | 'device'>;

const detailsOf = ({ plan, models, agentOnly }: ComputerPlan) =>
  [plan && `${plan} plan`, counted(models, 'model'), agentOnly && 'Agent mode only'].filter(Boolean).join(' · ');

/** What a plan that a computer is signed in to is to the person, and what they can do with it. */
export function planStanding(
  computer: Pick<Computer, 'id' | 'name'>,
  plan: ComputerPlan,
  subscription: Subscription | undefined,
  isFree: boolean,
): PlanStanding {
  const { provider } = plan;
  const name = subscription?.name ?? provider.charAt(0).toUpperCase() + provider.slice(1);
  const device = subscription?.device;
  if (device?.id === computer.id) return { name, description: detailsOf(plan), action: 'stop' };
  if (plan.state === 'signed-out') return { name, description: `Not signed in on ${computer.name}` };
  if (subscription && subscription.state !== 'none' && !device) {
    return { name, description: 'Connected in Settings → Models' };
  }
  if (isFree) return { name, description: 'Requires a paid plan', action: 'upgrade' };
  return { name, description: detailsOf(plan), action: 'use' };
}
