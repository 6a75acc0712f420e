import { mutation, query } from '@/foundation/backend/reference';

type PushSetting = 'replies' | 'asks' | 'code';

export const pushApi = {
  /** A token belongs to the account that registered it last. */
  register: mutation<{ token: string; platform: string }>('push:register'),
  unregister: mutation<{ token: string }>('push:unregister'),
  /** Says that this client shows a thread; to be repeated, as a client can vanish. */
  watch: mutation<{ threadId: string; client: string }>('push:watch'),
  leave: mutation<{ client: string }>('push:leave'),
  /** `code` is a flag only for accounts that have code sessions. */
  settings: query<Record<string, never>, { replies: boolean; asks: boolean; code?: unknown }>('push:settings'),
  setSettings: mutation<Partial<Record<PushSetting, boolean>>>('push:setSettings'),
};
