import { useConvex, useConvexAuth } from 'convex/react';
import { useRef, useState } from 'react';

import { fail, succeed } from '@/foundation/haptics';
import { tellFailure } from '@/foundation/tell-failure';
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
  const [isRedeeming, setIsRedeeming] = useState(false);
  const [notice, setNotice] = useState<{ text: string; isError: boolean } | null>(null);
  const [activating, setActivating] = useState<string | null>(null);
  const isBusy = useRef(false);

  const canRedeem = isAuthenticated && code.value.trim() !== '' && !isRedeeming;
  const redeem = useSteadyCallback(async () => {
    if (!canRedeem || isBusy.current) return;
    isBusy.current = true;
    setIsRedeeming(true);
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
    setIsRedeeming(false);
    isBusy.current = false;
  });
  const activate = async ({ id }: Prize) => {
    setActivating(id);
    await activatePrize(client, id).catch((error: unknown) => tellFailure("Couldn't activate that", error));
    setActivating(null);
  };
  const edit = (typed: string) => {
    code.typed(typed);
    setNotice(null);
  };

  return { prizes, code, edit, redeem, isRedeeming, canRedeem, notice, activate, activating };
}
