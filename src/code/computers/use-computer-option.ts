import { useConvex } from 'convex/react';
import { useEffect } from 'react';

import { usePaidPlan } from '@/billing/use-billing';
import { useDeploymentFeatures } from '@/foundation/backend/deployment-features';
import { useModelChoice } from '@/models/use-model-choice';
import { hasLock } from '@/thread-data/locks';
import { useLock } from '@/thread-data/use-lock';

import { ensureCloudComputer, warmCloudComputer } from './cloud-computer';
import { linkedOnly, type Computer } from './computer';
import { pickDraftComputer } from './draft-computer';
import { useComputerSwitch, useThreadComputer, type ThreadComputer } from './thread-computer';
import { useKnownComputers } from './use-known-computers';

/** What a chat may do on a computer of the person's. */
export interface ComputerOption {
  offered: boolean;
  computers: readonly Computer[];
  current: ThreadComputer | null;
  use: (computer: Computer) => void;
  stop: () => void;
}

/** `threadId` is null for a chat that has no thread yet. */
export function useComputerOption(threadId: string | null, temporary: boolean): ComputerOption {
  const client = useConvex();
  const known = useKnownComputers();
  const paid = usePaidPlan();
  const computers = paid === false ? linkedOnly(known) : known;

  const { cloud: isCloudOffered } = useDeploymentFeatures();
  const lacksCloud = isCloudOffered && paid === true && !known.some(({ cloud }) => cloud);
  useEffect(() => {
    if (lacksCloud) void ensureCloudComputer(client);
  }, [client, lacksCloud]);

  const isLocked = hasLock(useLock(threadId));
  const { custom, model } = useModelChoice();
  const isAllowed = !isLocked && !temporary && !(custom && model.image);

  const current = useThreadComputer(threadId);
  const { start, stop } = useComputerSwitch();
  return {
    offered: isAllowed && computers.length > 0,
    computers,
    current: threadId !== null || isAllowed ? current : null,
    use(computer) {
      if (threadId !== null) return start(threadId, computer);
      pickDraftComputer(computer);
      if (computer.cloud) warmCloudComputer(client);
    },
    stop: () => (threadId !== null ? stop(threadId) : pickDraftComputer(null)),
  };
}
