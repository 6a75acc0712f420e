import { useAuth } from '@clerk/expo';
import { useState } from 'react';

import { useKept } from '@/foundation/kept-values';

import { checkComputers, type Computer } from './computer';
import { useDevices } from './use-devices';

const NO_COMPUTERS: readonly Computer[] = [];

/** The person's computers; until the backend has answered, the last ones that this phone knows. */
export function useKnownComputers(): readonly Computer[] {
  const { userId } = useAuth();
  const { status, computers } = useDevices();
  const fresh = status === 'ready' ? computers : undefined;
  const kept = useKept('computers', userId ?? '', fresh, checkComputers);
  // A dropped connection makes the list load again.
  const [last, setLast] = useState(fresh);
  if (fresh && fresh !== last) setLast(fresh);
  return status === 'loading' ? (last ?? kept ?? NO_COMPUTERS) : computers;
}
