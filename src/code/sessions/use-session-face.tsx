import { useAuth } from '@clerk/expo';
import IconCode from '@tabler/icons-react-native/IconCode';
import { useConvex } from 'convex/react';
import { useEffect, useMemo, useState, type ReactNode } from 'react';
import { View } from 'react-native';

import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { useMotionVisible } from '@/foundation/visibility';

import { useDevices } from '../computers/use-devices';
import { fetchProject, type Project } from '../relay/fetch-project';
import { ticketFor } from '../relay/ticket';
import { watchProject } from '../relay/watch-project';
import type { CodeSession } from './code-session';
import { ProjectIcon } from './project-icon';

export const SESSION_FACE = 30;

/** How long a face may take before the project's initials stand in for it. */
const PATIENCE_MS = 1500;

/** The face of the project that a session works on, or nothing while it may still come. */
export function useSessionFace(session: Partial<Pick<CodeSession, 'computerId' | 'projectId' | 'project'>> | null | undefined): ReactNode {
  const { computerId, projectId, project: name } = session ?? {};
  const { userId } = useAuth();
  const { computers, status } = useDevices();
  const canBeSeen = useMotionVisible();
  const computer = computers.find(({ id }) => id === computerId);
  const canAsk = canBeSeen && computer?.online === true && !!computer.dovraEnabled && !!computer.dovraRunning;

  const key = userId && computerId && projectId ? JSON.stringify([userId, computerId, projectId]) : undefined;
  const fetched = useProject(key, computerId, projectId, canAsk);
  const mayCome = key !== undefined && !fetched && (canAsk || status === 'loading');
  const isOverdue = useOverdue(key, mayCome);

  const project = useMemo(() => fetched ?? (name ? { name } : undefined), [fetched, name]);
  if (mayCome && !isOverdue) return null;
  return project ? <ProjectIcon project={project} size={SESSION_FACE} /> : <PlainFace />;
}

/** The project as the computer itself describes it. */
function useProject(key: string | undefined, computerId = '', projectId = '', canAsk: boolean): Project | undefined {
  const client = useConvex();
  const [arrived, setArrived] = useState<{ key: string; project: Project }>();
  useEffect(() => {
    if (key === undefined || !canAsk) return undefined;
    const load = async (signal: AbortSignal) => fetchProject(await ticketFor(client, computerId), projectId, signal);
    return watchProject(key, load, (project) => setArrived({ key, project }));
  }, [client, key, computerId, projectId, canAsk]);
  return arrived?.key === key ? arrived?.project : undefined;
}

/** Whether the waiting for a key has ended once. It doesn't begin again. */
function useOverdue(key: string | undefined, waits: boolean): boolean {
  const [settled, setSettled] = useState<string>();
  if (!waits && key !== undefined && settled !== key) setSettled(key);
  useEffect(() => {
    if (!waits) return undefined;
    const timer = setTimeout(() => setSettled(key), PATIENCE_MS);
    return () => clearTimeout(timer);
  }, [key, waits]);
  return settled === key;
}

function PlainFace() {
  const styles = useStyles();
  return (
    <View style={styles.face}>
      <Icon sf="chevron.left.forwardslash.chevron.right" fallback={IconCode} size={16} ink="foregroundMuted" />
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  face: {
    width: SESSION_FACE,
    height: SESSION_FACE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 7,
    backgroundColor: colors.hover,
  },
}));
