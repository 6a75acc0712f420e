import { useConvexAuth } from 'convex/react';
import { useState } from 'react';

import { useLinksComputers } from '@/foundation/backend/deployment-features';
import { useLiveQuery } from '@/foundation/backend/live-query';

import { createComputerKeeper, toComputers, type Computer } from './computer';
import { devicesApi } from './devices-api';

interface Devices {
  status: 'ready' | 'loading' | 'failed';
  /** Empty unless ready. */
  computers: readonly Computer[];
}

const NO_COMPUTERS: readonly Computer[] = [];
const NONE: Devices = { status: 'ready', computers: NO_COMPUTERS };
const LOADING: Devices = { status: 'loading', computers: NO_COMPUTERS };
const FAILED: Devices = { status: 'failed', computers: NO_COMPUTERS };

/** The person's computers. */
export function useDevices(): Devices {
  const areOffered = useLinksComputers();
  const { isAuthenticated, isLoading } = useConvexAuth();
  const answer = useLiveQuery(devicesApi.devices.list, areOffered ? {} : null);
  const [keep] = useState(createComputerKeeper);
  const computers = keep(answer instanceof Error ? NO_COMPUTERS : toComputers(answer));

  if (areOffered === false) return NONE;
  if (answer instanceof Error) return FAILED;
  if (answer !== undefined) return computers.length > 0 ? { status: 'ready', computers } : NONE;
  return isAuthenticated || isLoading ? LOADING : NONE;
}
