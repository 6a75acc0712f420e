import { Stack, useLocalSearchParams } from 'expo-router';

import { goBackOr } from '@/auth/go-back';
import { first } from '@/auth/paths';
import { slideAway } from '@/platform/slide-away';

import { RedeemSheet } from './redeem-sheet';
import { useRedeem } from './use-redeem';

/** The redeem sheet's screen. */
export function RedeemRoute() {
  const params = useLocalSearchParams<{ code?: string | string[] }>();
  const { view, redeem } = useRedeem((first(params.code) ?? '').trim().toUpperCase());
  const isBusy = view.kind === 'offer' && view.busy;
  const close = () => slideAway(() => goBackOr('/'));
  return (
    <>
      <Stack.Screen options={{ gestureEnabled: !isBusy }} />
      <RedeemSheet view={view} onRedeem={() => void redeem()} onClose={close} />
    </>
  );
}
