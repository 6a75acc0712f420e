import { certain, mutation, plainOnly, query } from '@/foundation/backend/reference';

/** What waits for the end of a thread's reply. */
export const queueApi = {
  listForThread: query<{ threadId: string }>('messageQueue:listForThread'),
  enqueue: plainOnly(certain(mutation<Record<string, unknown>>('messageQueue:enqueue'))),
  remove: mutation<{ queuedId: string }>('messageQueue:remove'),
  steer: plainOnly(certain(mutation<{ threadId: string; content: string }>('steering:steer'))),
};
