import { useConvexAuth } from 'convex/react';
import { useMemo, useState } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';

import { installedApi } from './installed-api';
import { mentionables, type MentionTarget } from './mentionables';
import { createTargetKeeper } from './target-keeper';

const NONE: readonly MentionTarget[] = [];

/** The apps, servers and skills that a message can name. */
export function useMentionables(): readonly MentionTarget[] {
  const { isAuthenticated } = useConvexAuth();
  const apps = useLiveQuery(installedApi.listApps, {});
  const servers = useLiveQuery(installedApi.listServers, {});
  const skills = useLiveQuery(installedApi.listSkills, {});
  const ownSkills = useLiveQuery(installedApi.listOwnSkillNames, {});
  const [keep] = useState(createTargetKeeper);

  const targets = useMemo(() => {
    const installed = { apps, servers, skills, ownSkills };
    // Until all have answered, what they said last holds.
    return Object.values(installed).includes(undefined) ? undefined : mentionables(installed);
  }, [apps, servers, skills, ownSkills]);
  return isAuthenticated ? keep(targets) : NONE;
}
