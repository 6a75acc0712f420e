import { useConvex, useConvexAuth } from 'convex/react';
import { useEffect } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { useStore } from '@/foundation/store';
import { hasWidgets } from '@/platform/capabilities';

import { activityApi } from './activity-api';
import { activityResumes, followWork, startActivity } from './live-activity';
import { readWorkingState } from './working-state';

/** Shows on the lock screen what works on the person's computers, while somebody is signed in. */
export function ActivitySync() {
  const client = useConvex();
  const { isAuthenticated } = useConvexAuth();
  const resumes = useStore(activityResumes);
  const answer = useLiveQuery(activityApi.mine, hasWidgets() ? {} : null);
  const state = readWorkingState(answer);

  useEffect(() => (isAuthenticated ? startActivity(client) : undefined), [client, isAuthenticated, resumes]);
  // A controller that was made just now has to hear of the state, too.
  useEffect(() => followWork(state), [state, client, isAuthenticated, resumes]);

  return null;
}
