import type { SubscriptionRecord } from './subscription-record';

/** What stands at the end of a subscription's row. */
export function standingOf({ device, state, plan, login, connect }: SubscriptionRecord): string {
  if (device) return state === 'ready' ? `Through ${device.name}` : 'Signed out';
  if (state === 'ready') return plan ? `${plan} plan` : 'Connected';
  if (login && login.status !== 'failed') return 'Signing in';
  if (state === 'expired') return 'Expired';
  return connect === 'key' ? 'Not added' : 'Not connected';
}
