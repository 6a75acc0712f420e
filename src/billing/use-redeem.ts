import { useConvex } from 'convex/react';
import { useState } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { useLateWords } from '@/foundation/backend/use-late-words';
import { action, final, query } from '@/foundation/backend/reference';
import { useTask } from '@/foundation/use-task';

import { refreshBillingAnew } from './billing-refresh';
import { redeemView, type GrantPreview, type GrantResult, type RedeemPhase } from './redeem-view';

const previewGrantQuery = query<{ code: string }, GrantPreview>('grants/codes:preview');
const redeemGrantAction = final(action<{ code: string }, GrantResult>('grants/redeem:redeem'));

/** What a code gives, live, and the way to redeem it. */
export function useRedeem(code: string) {
  const client = useConvex();
  const answer = useLiveQuery(previewGrantQuery, code ? { code } : null);
  const late = useLateWords(answer === undefined);
  const preview = late ? new Error(late) : answer;
  const [openedAt] = useState(Date.now);
  const [phase, setPhase] = useState<RedeemPhase>({ kind: 'idle' });
  const { run } = useTask();

  async function redeem() {
    setPhase({ kind: 'redeeming' });
    const outcome = await client.action(redeemGrantAction, { code }).then(
      (result): RedeemPhase => ({ kind: 'done', result }),
      (error: unknown): RedeemPhase => ({ kind: 'failed', error }),
    );
    // A connection that broke says nothing of whether the code was taken.
    refreshBillingAnew(client).catch(() => {});
    setPhase(outcome);
  }

  return { view: redeemView(code, preview, phase, openedAt), redeem: () => code && run(redeem) };
}
