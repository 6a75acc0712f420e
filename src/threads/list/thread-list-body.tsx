import { useConvexAuth } from 'convex/react';
import { useDeferredValue, useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';

import { Fading } from '@/controls/fading';
import { useLateWords } from '@/foundation/backend/use-late-words';
import { duration } from '@/foundation/motion';
import type { Folder } from '@/thread-data/folders';
import { useRunningThreadIds } from '@/thread-data/thread-marks';
import { useThreadList, type ThreadSummary } from '@/thread-data/thread-summaries';

import { MarkedThreads } from '../marked-threads';
import { PageMessage } from '../page-message';
import { THREADS_NOT_LOADED } from '../thread-list-boundary';
import { useWaitingChats } from '../use-waiting-chats';
import { ThreadList } from './thread-list';
import { ThreadSkeleton } from './thread-skeleton';
import { useLoadingGate } from './use-loading-gate';

interface Props {
  activeThreadId: string | null;
  /** The list is in view. */
  visible: boolean;
  query: string;
  onFound?: (first: ThreadSummary | undefined) => void;
  /** Room below the last row, in points. */
  bottomInset: number;
  /** Absent while they load. */
  folders: readonly Folder[] | undefined;
  foldersError: Error | undefined;
}

const FADE = { duration: duration.base };

/** The thread list, or what stands in its place. Without an answer from the backend it fails. */
export function ThreadListBody({ folders, foldersError, ...list }: Props) {
  const { threads, error } = useThreadList();
  const { isLoading, isAuthenticated } = useConvexAuth();
  const running = useRunningThreadIds();
  const chats = useWaitingChats();

  // Without a network the check goes on, and the phone's own copies are shown.
  const isSignedOut = !isLoading && !isAuthenticated;
  const all = useMemo(() => (threads && chats.length > 0 ? [...chats, ...threads] : threads), [chats, threads]);
  // While the list is closed, nothing that is seen waits for it.
  const settled = useDeferredValue(all);
  const listed = list.visible ? all : (settled ?? all);
  const isReady = listed !== undefined && folders !== undefined;
  const [wasReady] = useState(isReady);
  const isOutlined = useLoadingGate(!isSignedOut && !isReady);
  const late = useLateWords(isOutlined && !isReady);

  const failure = foldersError ?? error;
  if (failure) throw failure;
  if (isSignedOut) {
    return <PageMessage title="Couldn't confirm your session" detail="Sign out and back in to see your threads." />;
  }
  if (late) return <PageMessage title={THREADS_NOT_LOADED} detail={late} />;
  if (isOutlined) return <ThreadSkeleton />;
  if (!isReady) return null;
  return (
    <Fading to={1} timing={FADE} still={wasReady} style={styles.list}>
      <MarkedThreads>
        <ThreadList {...list} threads={listed} folders={folders} running={running} />
      </MarkedThreads>
    </Fading>
  );
}

const styles = StyleSheet.create({ list: { flex: 1 } });
