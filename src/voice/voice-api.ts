import { action, mutation, plainOnly, query } from '@/foundation/backend/reference';
import type { SendOptions } from '@/thread-data/send-options';

type Session = { sessionId: string };

/** The backend's side of voice calls. */
export const voiceApi = {
  /** Takes the phone's offer and gives the answer of the service that it has engaged. */
  start: plainOnly(
    action<{ threadId?: string; sdp: string; options: SendOptions }, Session & { sdp: string; threadId: string }>('voice:start'),
  ),
  connected: mutation<Session>('voice:connected'),
  end: mutation<Session>('voice:end'),
  get: query<Session>('voice:get'),
  pictures: query<Session>('voice:pictures'),
  codeCards: query<Session>('voice:codeCards'),
};
