import { useConvex, useConvexAuth } from 'convex/react';
import { useState } from 'react';

import { fail, succeed } from '@/foundation/haptics';
import { tellFailure } from '@/foundation/tell-failure';
import { useTask } from '@/foundation/use-task';
import { useSteadyCallback } from '@/platform/steady-callback';
import { useNativeText } from '@/kit/rows/native-text';

import { activatePrize, redeemPerk, type Prize } from './prizes';
import { usePendingPrizes } from './use-pending-prizes';

export type Perks = ReturnType<typeof usePerks>;

/** A prize code to be redeemed, and the prizes that wait to be used. */
export function usePerks() {
  const client = useConvex();
  const { isAuthenticated } = useConvexAuth();
  const prizes = usePendingPrizes();
  const code = useNativeText();
  const { busy: isRedeeming, run } = useTask();
  const [notice, setNotice] = useState<{ text: string; isError: boolean } | null>(null);
  const { doing: activating = null, run: runActivation } = useTask<string>();

  const canRedeem = isAuthenticated && code.value.trim() !== '' && !isRedeeming;
  const redeemNow = async () => {
    setNotice(null);
    const sent = code.value;
    const answer = await redeemPerk(client, sent.trim());
    if (answer.ok) {
      succeed();
      // The next code may stand there already.
      if (code.state.get() === sent) code.set('');
      setNotice({ text: `Code redeemed: ${answer.name}.`, isError: false });
    } else {
      fail();
      setNotice({ text: answer.message, isError: true });
    }
  };
  const redeem = useSteadyCallback(async () => {
    if (canRedeem) await run(redeemNow);
  });
  const activate = ({ id }: Prize) =>
    runActivation(() => activatePrize(client, id).catch((error: unknown) => tellFailure("Couldn't activate that", error)), id);
  const edit = (typed: string) => {
    code.typed(typed);
    setNotice(null);
  };

  return { prizes, code, edit, redeem, isRedeeming, canRedeem, notice, activate, activating };
}
