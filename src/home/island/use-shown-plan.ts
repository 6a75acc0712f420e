import { useEffect, useState } from 'react';

import type { IslandPlan } from './island-plan';

/** In milliseconds: how long a plan stays after its reply has ended, and how long it takes to leave. */
export const LINGER_MS = 4000;
export const LEAVE_MS = 260;

interface ShownPlan {
  plan: IslandPlan;
  leaving: boolean;
}

/** Only what was seen at work is shown: an old thread doesn't bring its plan up again. */
export function useShownPlan(plan: IslandPlan | null): ShownPlan | null {
  const [liveId, setLiveId] = useState<string | null>(null);
  /** The finished plan that has had its time. */
  const [expiredId, setExpiredId] = useState<string | null>(null);
  const [shown, setShown] = useState<IslandPlan | null>(null);

  if (plan?.live && plan.id !== liveId) setLiveId(plan.id);
  const seen = plan && plan.id === liveId ? plan : null;

  const finishedId = seen && !seen.live ? seen.id : null;
  useEffect(() => {
    if (finishedId === null) return;
    const timer = setTimeout(() => setExpiredId(finishedId), LINGER_MS);
    return () => clearTimeout(timer);
  }, [finishedId]);

  const current = finishedId !== null && finishedId === expiredId ? null : seen;
  if (current && current !== shown) setShown(current);

  const leaving = shown !== null && current === null;
  useEffect(() => {
    if (!leaving) return;
    const timer = setTimeout(() => setShown(null), LEAVE_MS);
    return () => clearTimeout(timer);
  }, [leaving]);

  const drawn = current ?? shown;
  return drawn && { plan: drawn, leaving };
}
