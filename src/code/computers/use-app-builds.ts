import { useAuth } from '@clerk/expo';
import { useMemo } from 'react';

import { useLinksComputers } from '@/foundation/backend/deployment-features';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { useKept } from '@/foundation/kept-values';

import { toAppBuilds, type AppBuild } from './app-builds';
import { devicesApi } from './devices-api';

const asKept = (kept: unknown): unknown => kept;

/** The desktop apps that can be downloaded; until the backend has answered, the last ones that this phone knows. */
export function useAppBuilds(): { status: 'loading' | 'ready'; builds: readonly AppBuild[] } {
  const { userId } = useAuth();
  const areOffered = useLinksComputers();
  const answer: unknown = useLiveQuery(devicesApi.desktopBuilds.list, areOffered ? {} : null);
  const hasFailed = answer instanceof Error;
  const known = useKept('appBuilds', userId ?? '', hasFailed ? undefined : answer, asKept);
  const builds = useMemo(() => toAppBuilds(known), [known]);
  return { status: areOffered !== false && known === undefined && !hasFailed ? 'loading' : 'ready', builds };
}
