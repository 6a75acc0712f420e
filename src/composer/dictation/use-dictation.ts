import { useConvex } from 'convex/react';
import { useEffect, useRef, useState } from 'react';

import { deleteCachedCopy } from '@/attachments/cached-copies';
import type { Notice } from '@/attachments/notice';
import { useSteadyCallback } from '@/platform/steady-callback';
import { useClosingGuard } from '@/foundation/closing-guard';
import { useStore } from '@/foundation/store';
import { appState } from '@/platform/app-state';
import { localFile } from '@/platform/local-file';
import { randomId } from '@/platform/random-id';
import { hasLock, lockOf } from '@/thread-data/locks';

import { createDictation } from './dictation';
import { transcribeClip } from './transcribe-clip';
import { ENDED_BY_LOCK } from './voice-error';

const NOT_WHEN_LOCKED = { message: 'A locked thread can’t take dictation. Type your message.' };

interface Options {
  threadId: string | null;
  /** Tells chats apart, also those without a thread. */
  chatKey: string;
  /** The thread takes sealed words only. */
  isLocked: boolean;
  /** The person doesn't see that somebody listens. */
  isAway: boolean;
  onTranscript: (text: string) => void;
  onProblem: (notice: Notice) => void;
}

export function useDictation({ threadId, chatKey, isLocked, isAway, ...options }: Options) {
  const convex = useConvex();
  const onTranscript = useSteadyCallback(options.onTranscript);
  const onProblem = useSteadyCallback(options.onProblem);
  const begunIn = useRef<{ chatKey: string; threadId: string | null }>(null);
  const transcribe = useSteadyCallback(async (file: Uint8Array<ArrayBuffer>, signal: AbortSignal) => {
    const uri = localFile.write(`voice-${randomId()}.wav`, file, 'audio/wav');
    const threadId = begunIn.current?.threadId ?? null;
    return transcribeClip({ convex, threadId, uri, signal }).finally(() => deleteCachedCopy(uri));
  });
  const [dictation] = useState(() => createDictation({ onTranscript, onProblem, transcribe }));

  useClosingGuard(() => dictation.state.get().status !== 'idle');
  useEffect(() => {
    // What was said until then still becomes words.
    const stop = appState.subscribe((state) => {
      if (state === 'background') dictation.finish();
    });
    return () => {
      stop();
      dictation.cancel();
    };
  }, [dictation]);

  const start = () => {
    // What is said would leave the phone as it is.
    if (isLocked) return onProblem(NOT_WHEN_LOCKED);
    begunIn.current = { chatKey, threadId };
    void dictation.start();
  };

  /** What was said until now still becomes words, but for a thread that has been locked. */
  const end = useSteadyCallback(() => {
    const { status } = dictation.state.get();
    if (status !== 'opening' && status !== 'recording') return;
    // The list of threads may be late with the lock whose gate stands here.
    const isForLocked = begunIn.current?.chatKey === chatKey && threadId !== null && (isLocked || hasLock(lockOf(convex, threadId)));
    if (status === 'recording' && !isForLocked) return dictation.finish();
    dictation.cancel();
    if (isForLocked) onProblem({ message: ENDED_BY_LOCK });
  });
  useEffect(() => {
    if (isLocked || isAway) end();
  }, [isLocked, isAway, end]);

  return { ...useStore(dictation.state), dictation, start, end };
}
