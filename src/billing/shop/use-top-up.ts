import { useConvex } from 'convex/react';

import { tellFailure } from '@/foundation/tell-failure';
import { useSteadyCallback } from '@/platform/steady-callback';
import { useColors } from '@/foundation/theme/theme';
import { useTask } from '@/foundation/use-task';

import type { Billing } from '../billing-record';
import { formatUsd } from '../money';
import { extraUsageSignature } from './billing-signature';
import { buy } from './buy';
import { sayDone, sayFailure } from './dialogs';
import { isTopUpAmount, topUpPurchase, WHOLE_DOLLARS } from './top-up';
import { catchUp } from './watch-change';

const NOT_STARTED = "Couldn't start the top-up";

/** Adds extra usage, in whole dollars. */
export function useTopUp(billing: Billing) {
  const client = useConvex();
  const controlsColor = useColors().foreground;
  const { busy, run } = useTask();
  const seen = useSteadyCallback(() => billing);

  async function topUp(usd: number) {
    const amount = formatUsd(usd);
    try {
      const outcome = await buy(client, {
        purchase: topUpPurchase(usd),
        seen,
        signatureOf: extraUsageSignature,
        question: () => ({
          title: 'Add extra usage?',
          message: `We'll charge ${amount} to your card on file and add it to your extra usage balance.`,
          confirmLabel: `Charge ${amount}`,
        }),
        notStarted: NOT_STARTED,
        notMade: "Couldn't add extra usage",
        controlsColor,
      });
      if (outcome !== 'bought') return;
      sayDone(`Added ${amount} to your balance.`);
      await catchUp(client);
    } catch (failure) {
      sayFailure(failure, NOT_STARTED);
    }
  }

  const add = useSteadyCallback((usd: number) => {
    if (isTopUpAmount(usd)) void run(() => topUp(usd));
    else tellFailure(NOT_STARTED, WHOLE_DOLLARS);
  });

  return { busy, add };
}
