import { useConvex } from 'convex/react';
import { useRef, useState } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { action, query } from '@/foundation/backend/reference';

import { refreshBillingAnew } from './billing-refresh';
import { redeemView, type GrantPreview, type GrantResult, type RedeemPhase } from './redeem-view';

const previewGrantQuery = query<{ code: string }, GrantPreview>('grants/codes:preview');
const redeemGrantAction = action<{ code: string }, GrantResult>('grants/redeem:redeem');

/** What a code gives, live, and the way to redeem it. */
export function useRedeem(code: string) {
  const client = useConvex();
  const preview = useLiveQuery(previewGrantQuery, code ? { code } : null);
  const [openedAt] = useState(Date.now);
  const [phase, setPhase] = useState<RedeemPhase>({ kind: 'idle' });
  const isRedeeming = useRef(false);

  async function redeem() {
    if (!code || isRedeeming.current) return;
    isRedeeming.current = true;
    setPhase({ kind: 'redeeming' });
    const outcome = await client.action(redeemGrantAction, { code }).then(
      (result): RedeemPhase => ({ kind: 'done', result }),
      (error: unknown): RedeemPhase => ({ kind: 'failed', error }),
    );
    isRedeeming.current = false;
    if (outcome.kind === 'done') refreshBillingAnew(client).catch(() => {});
    setPhase(outcome);
  }

  return { view: redeemView(code, preview, phase, openedAt), redeem };
}
