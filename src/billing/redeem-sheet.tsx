/*
 * Maps each state of redeeming to one `InfoSheet`, with the main button redeeming, trying again or
 * closing. "Redeem" and "Try again" call the same handler.
 */
import { InfoSheet } from './info-sheet';
import type { RedeemView } from './redeem-view';

interface RedeemSheetProps {
  view: RedeemView;
  onRedeem: () => void;
  onClose: () => void;
}

/** Says what a code gives, and how redeeming it went. */
export function RedeemSheet({ view, onRedeem, onClose }: RedeemSheetProps) {
  // Spread in only where the person may back out.
  const notNow = { secondary: 'Not now', onSecondary: onClose };
  switch (view.kind) {
    case 'checking':
      return (
        <InfoSheet title="Redeem code" lines={[view.code]} action="Redeem" onAction={onRedeem} busy secondaryRoom />
      );
    // While busy, "Not now" is gone but `secondaryRoom` stays set, as in "checking"; spreading
    // `false` adds no props.
    case 'offer':
      return (
        <InfoSheet
          title={view.summary}
          lines={[view.code]}
          action="Redeem"
          onAction={onRedeem}
          busy={view.busy}
          secondaryRoom
          {...(!view.busy && notNow)}
        />
      );
    case 'failed':
      return (
        <InfoSheet
          title="Couldn’t redeem this code"
          lines={[view.detail]}
          action="Try again"
          onAction={onRedeem}
          {...notNow}
        />
      );
    // Covers "done" and "unavailable", where closing is all that's left.
    default:
      return <InfoSheet title={view.title} lines={[view.detail]} action="Done" onAction={onClose} />;
  }
}
