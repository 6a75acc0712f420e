import { query } from '@/foundation/backend/reference';

/** The backend functions of code sessions. */
export const codeTasksApi = {
  get: query<{ taskId: string }>('codeTasks:get'),
};
