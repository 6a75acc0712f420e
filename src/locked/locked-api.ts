import { asRead, certain, final, mutation, query } from '@/foundation/backend/reference';

import type { KeyEnvelope } from './lock-keys';

type OfThread = { threadId: string };
type OfReply = OfThread & { assistantId: string };

/** The words of a message, sealed when the thread is being locked and plain when its lock is taken off. */
export interface Body {
  messageId: string;
  content: string;
}

export interface ThreadLock {
  lock: KeyEnvelope;
  lockedTitle?: string;
}

export interface LockedModelPolicy {
  /** Names of kinds of models, such as "Auto", and single models: those that keep no data. */
  tiers: readonly string[];
  slugs: readonly string[];
  /** False while nobody knows yet. */
  known: boolean;
}

/** The backend functions of locked threads. What they are given of a thread's words is sealed. */
export const lockedApi = {
  lockFor: query<OfThread, ThreadLock | null>('lockedThreads:lockFor'),
  lockThread: certain(final(mutation<OfThread & ThreadLock & { bodies: Body[] }>('lockedThreads:lockThread'))),
  /** The only one that takes plain words: the person takes the lock off. */
  removeLock: final(mutation<OfThread & { title: string; bodies: Body[] }>('lockedThreads:removeLock')),
  setLockedTitle: mutation<OfThread & { lockedTitle: string }>('lockedThreads:setLockedTitle'),
  sendLockedMessage: certain(
    mutation<
      OfThread & { content: string; model: string; thinking: boolean; lockedTitle?: string },
      { userMessageId: string; assistantId: string }
    >('lockedThreads:sendLockedMessage'),
  ),
  finishLockedTurn: mutation<
    OfReply & {
      content: string;
      status: 'complete' | 'stopped' | 'error';
      errorMessage?: string;
      outputTokens?: number;
      durationMs?: number;
    }
  >('lockedThreads:finishLockedTurn'),
  editLockedMessage: certain(asRead(mutation<OfThread & { messageId: string; content: string }>('lockedThreads:editLockedMessage'))),
  resetLockedTurn: certain(asRead(mutation<OfReply>('lockedThreads:resetLockedTurn'))),
  lockedModels: query<Record<string, never>, LockedModelPolicy>('zeroRetention:lockedModels'),
};
