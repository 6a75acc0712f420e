import { useMemo } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { record, text } from '@/foundation/readers';
import { readPullCard, type PullCard } from '@/message/pull-card';
import { each } from '@/message/readers/tolerant';

import { voiceApi } from './voice-api';

/** What the assistant has begun on the person's computers during a call. */
export interface VoiceCodeCards {
  /** Where the sessions run: what they ask is listed by thread. */
  threadId: string | null;
  taskIds: readonly string[];
  pulls: readonly PullCard[];
}

const NONE: readonly never[] = [];

/** Null while there is nothing to show. */
export function useVoiceCodeCards(sessionId: string | null): VoiceCodeCards | null {
  const answer = useLiveQuery(voiceApi.codeCards, sessionId === null ? null : { sessionId });
  return useMemo(() => {
    const fields = record(answer);
    const taskIds = each(fields?.taskIds, text);
    const pulls = each(fields?.pulls, readPullCard);
    return taskIds || pulls ? { threadId: text(fields?.threadId) ?? null, taskIds: taskIds ?? NONE, pulls: pulls ?? NONE } : null;
  }, [answer]);
}
