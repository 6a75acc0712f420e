import { useEffect, useState } from 'react';

import { useReducedMotion } from '@/foundation/reduced-motion';

import { LEAVE_MS } from '../peeks/timings';

/** The rows roll, then leave, and what was made has the window to itself. */
export type Stage = 'roll' | 'leave' | 'peek';

/** When a preview that rolls gives way to what was made. Once settled it stays so. */
export function useSettle(rolling: boolean, ready: boolean): Stage {
  const isReduced = useReducedMotion();
  const [stage, setStage] = useState<Stage>(ready && !rolling ? 'peek' : 'roll');
  const [hasRolled, setHasRolled] = useState(rolling);
  if (rolling && !hasRolled) setHasRolled(true);
  if (stage === 'roll' && ready && !rolling) setStage(hasRolled && !isReduced ? 'leave' : 'peek');

  useEffect(() => {
    if (stage !== 'leave') return;
    const timer = setTimeout(() => setStage('peek'), LEAVE_MS);
    return () => clearTimeout(timer);
  }, [stage]);
  return stage;
}
