import { useConvex } from 'convex/react';
import { useLayoutEffect, useRef } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';
import { useColors } from '@/foundation/theme/theme';
import { useTask } from '@/foundation/use-task';

import type { Billing } from '../billing-record';
import { formatUsd } from '../money';
import type { PlanChange } from '../plans/offers';
import { onPaidPlan, planNameOf } from '../plans/standing';
import { planSignature } from './billing-signature';
import { buy } from './buy';
import { sayDone, sayFailure, type Question } from './dialogs';
import { forgetPlanProducts } from './plan-products';
import { billingReturnUrl } from './provider';
import { catchUp } from './watch-change';

interface Plan {
  id: string;
  name: string;
  /** What a month costs, in US dollars. */
  priceUsd?: number;
}

interface Words {
  question: Question;
  done: string;
}

function wordsFor(change: PlanChange, plan: string, current: string, cost?: number): Words {
  const charge = cost === undefined ? 'the prorated difference' : formatUsd(cost);
  const switching = { title: `Switch to ${plan}?`, confirmLabel: `Switch to ${plan}` };
  switch (change) {
    case 'upgrade':
      return {
        question: {
          ...switching,
          message: `Your card on file will be charged ${charge}. The new allowance is available as soon as the change goes through.`,
        },
        done: `Your plan is now ${plan}.`,
      };
    case 'downgrade':
      return {
        question: {
          ...switching,
          message: `You'll stay on ${current} until the end of this billing period, then move to ${plan}.`,
        },
        done: `Your plan changes to ${plan} at the end of this billing period.`,
      };
    case 'renew':
      return {
        question: {
          title: 'Resume your subscription?',
          message: `Your ${plan} plan will renew as usual.`,
          confirmLabel: 'Resume',
        },
        done: 'Subscription resumed.',
      };
  }
}

const NOT_STARTED = "Couldn't start checkout";

/** Moves the person to another plan, or keeps the one that they have cancelled. */
export function usePlanChange(billing: Billing | null) {
  const client = useConvex();
  const controlsColor = useColors().foreground;
  const { doing: busy = null, run } = useTask<string>();
  const latest = useRef(billing);
  useLayoutEffect(() => {
    latest.current = billing;
  }, [billing]);

  async function change(plan: Plan, kindNow: () => PlanChange | null, from: Billing) {
    const wordsNow = (total?: number) => {
      const kind = kindNow();
      const current = latest.current ?? from;
      // Without a former plan there is no difference to pay.
      const cost = total ?? (onPaidPlan(current) ? undefined : plan.priceUsd);
      return kind && wordsFor(kind, plan.name, planNameOf(current), cost);
    };
    let words = wordsNow();
    const question = (total?: number) => {
      words = wordsNow(total);
      return words && words.question;
    };
    try {
      const outcome = await buy(client, {
        purchase: { productId: plan.id, successUrl: billingReturnUrl('billing') },
        seen: () => latest.current,
        signatureOf: planSignature,
        question,
        notStarted: NOT_STARTED,
        notMade: "Couldn't change your plan",
        controlsColor,
      });
      if (outcome === 'declined') return;
      forgetPlanProducts();
      if (outcome !== 'bought') return;
      if (words) sayDone(words.done);
      await catchUp(client);
    } catch (failure) {
      // It may have been done before the connection broke.
      forgetPlanProducts();
      sayFailure(failure, NOT_STARTED);
    }
  }

  /** `kindNow` tells what it means by now to choose the plan, as the person may buy on another device; null when it is theirs. */
  const choose = useSteadyCallback((plan: Plan, kindNow: () => PlanChange | null) => {
    if (billing) void run(() => change(plan, kindNow, billing), plan.id);
  });

  return { busy, choose };
}
