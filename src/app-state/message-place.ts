import { randomId } from '@/platform/random-id';

import type { Place } from './begun-words';

/** The words that the person takes along from chat to chat. */
export const ALONG = 'message';

export const newChatKey = () => `new:${randomId()}`;

interface Chat {
  threadId: string | null;
  /** Of a chat without a thread. */
  chatKey?: string;
  temporary?: boolean;
}

/** Where a chat keeps what has come back to it, and what is written in its thread behind a lock. Without a key it is a new one. */
export const placeOf = ({ threadId, chatKey = newChatKey(), temporary = false }: Chat): Place => ({
  at: `${ALONG} ${threadId ?? (temporary ? 'temporary' : chatKey)}`,
  threadId,
  passing: temporary,
});
