import { useConvexAuth } from 'convex/react';
import { useState } from 'react';

import { useLinksComputers } from '@/foundation/backend/deployment-features';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { createStore, useStore } from '@/foundation/store';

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

/** While it is set, nobody follows the list, so that all ask for it anew afterwards. */
const isRetrying = createStore(false);

export function retryDevices(): void {
  if (isRetrying.get()) return;
  isRetrying.set(true);
  setTimeout(() => isRetrying.set(false), 0);
}

/** The person's computers. */
export function useDevices(): Devices {
  const areOffered = useLinksComputers();
  const { isAuthenticated, isLoading } = useConvexAuth();
  const isPaused = useStore(isRetrying);
  const answer = useLiveQuery(devicesApi.devices.list, areOffered && !isPaused ? {} : null);
  const [keep] = useState(createComputerKeeper);
  const computers = keep(answer instanceof Error ? NO_COMPUTERS : toComputers(answer));

  if (areOffered === false) return NONE;
  if (answer instanceof Error) return FAILED;
  if (answer !== undefined) return computers.length > 0 ? { status: 'ready', computers } : NONE;
  return isAuthenticated || isLoading ? LOADING : NONE;
}
