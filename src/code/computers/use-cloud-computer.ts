import { useConvexAuth } from 'convex/react';
import { useMemo } from 'react';

import { useDeploymentFeatures } from '@/foundation/backend/deployment-features';
import { useLiveQuery } from '@/foundation/backend/live-query';

import { cloudApi, toCloudComputer, type CloudComputer } from './cloud-computer';

type CloudStatus = { status: 'off' } | { status: 'loading' } | { status: 'ready'; computer: CloudComputer };

const OFF: CloudStatus = { status: 'off' };
const LOADING: CloudStatus = { status: 'loading' };

/** The cloud computer, as far as there may be one. */
export function useCloudComputer(): CloudStatus {
  const { cloud: isOffered } = useDeploymentFeatures();
  const { isAuthenticated, isLoading } = useConvexAuth();
  const answer: unknown = useLiveQuery(cloudApi.get, isOffered ? {} : null);
  return useMemo(() => {
    if (!isOffered || answer instanceof Error) return OFF;
    if (answer === undefined) return isAuthenticated || isLoading ? LOADING : OFF;
    const computer = toCloudComputer(answer);
    return computer ? { status: 'ready', computer } : OFF;
  }, [isOffered, answer, isAuthenticated, isLoading]);
}
