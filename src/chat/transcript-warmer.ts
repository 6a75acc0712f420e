import { useAuth } from '@clerk/expo';
import { useConvex, useConvexAuth } from 'convex/react';
import { useEffect, useRef } from 'react';

import { endWordsOfDeleted } from '@/composer/chat-words';
import { shutReplacedLocks } from '@/locked/unlock';
import { endLeftReplies } from '@/thread-data/locked-writing';
import { useThreadSummaries } from '@/thread-data/thread-summaries';

import { forgetNewlyLocked } from './forget-plain-copies';
import { forgetUnlisted } from './kept-transcripts';
import { warmTranscripts } from './warm-transcripts';

/**
 * Keeps copies of the threads used last on the phone, so that they open at once, and none of those that are locked or
 * deleted. Also ends what a former run of the app has left behind. Draws nothing.
 */
export function TranscriptWarmer() {
  const client = useConvex();
  const { isAuthenticated } = useConvexAuth();
  const { userId } = useAuth();
  const threads = useThreadSummaries();
  const latest = useRef(threads);
  useEffect(() => {
    if (userId && threads) {
      shutReplacedLocks(latest.current, threads);
      forgetNewlyLocked(userId, latest.current, threads);
      forgetUnlisted(userId, threads);
      endWordsOfDeleted(latest.current, threads);
    }
    latest.current = threads;
  }, [userId, threads]);

  useEffect(() => {
    if (isAuthenticated && userId) endLeftReplies(client, userId);
  }, [client, isAuthenticated, userId]);

  const isReady = isAuthenticated && threads !== undefined;
  useEffect(
    () => (isReady && userId ? warmTranscripts(client, userId, () => latest.current ?? []) : undefined),
    [client, userId, isReady],
  );
  return null;
}
