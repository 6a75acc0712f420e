/*
 * Reads the code from the route, hands it to `useRedeem`, and shows the resulting view in the
 * sheet.
 */
import { Stack, useLocalSearchParams } from 'expo-router';

import { first } from '@/auth/paths';

import { leaveSheet } from './leave-sheet';
import { RedeemSheet } from './redeem-sheet';
import { useRedeem } from './use-redeem';

/** The redeem sheet's screen. */
export function RedeemRoute() {
  const params = useLocalSearchParams<{ code?: string | string[] }>();
  // A repeated parameter is cut down to one value; " abc-1 " becomes "ABC-1", a missing code "".
  const { view, redeem } = useRedeem((first(params.code) ?? '').trim().toUpperCase());
  // Turns off the swipe that closes the sheet while redeeming is under way.
  const isBusy = view.kind === 'offer' && view.busy;
  return (
    <>
      <Stack.Screen options={{ gestureEnabled: !isBusy }} />
      <RedeemSheet view={view} onRedeem={() => void redeem()} onClose={leaveSheet} />
    </>
  );
}
