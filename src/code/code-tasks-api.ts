import type { ViewerFile } from '@/files/file-viewer';
import { action, mutation, query } from '@/foundation/backend/reference';

/** The backend functions of code sessions. */
export const codeTasksApi = {
  get: query<{ taskId: string }>('codeTasks:get'),
  notices: query<{ threadId: string }>('codeTasks:notices'),
  dismissNotice: mutation<{ taskId: string }>('codeTasks:dismissNotice'),
  /** Files of the computer that the thread's sessions work on. */
  desk: {
    preview: action<{ threadId: string; path: string }, ViewerFile | null>('codeTasks/desk:preview'),
    /** Answers a link that opens the session in the coding tool. */
    sessionForFile: action<{ threadId: string; path: string }, string>('codeTasks/desk:sessionForFile'),
  },
};
