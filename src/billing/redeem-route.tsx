import { Stack, useLocalSearchParams, useRouter } from 'expo-router';

import { first } from '@/auth/paths';

import { RedeemSheet } from './redeem-sheet';
import { useRedeem } from './use-redeem';

/** The redeem sheet's screen. */
export function RedeemRoute() {
  const params = useLocalSearchParams<{ code?: string | string[] }>();
  const router = useRouter();
  const { view, redeem } = useRedeem((first(params.code) ?? '').trim().toUpperCase());
  const isBusy = view.kind === 'offer' && view.busy;
  const close = () => (router.canGoBack() ? router.back() : router.replace('/'));
  return (
    <>
      <Stack.Screen options={{ gestureEnabled: !isBusy }} />
      <RedeemSheet view={view} onRedeem={() => void redeem()} onClose={close} />
    </>
  );
}
