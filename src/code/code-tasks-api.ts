import { mutation, query } from '@/foundation/backend/reference';

/** The backend functions of code sessions. */
export const codeTasksApi = {
  get: query<{ taskId: string }>('codeTasks:get'),
  notices: query<{ threadId: string }>('codeTasks:notices'),
  dismissNotice: mutation<{ taskId: string }>('codeTasks:dismissNotice'),
};
