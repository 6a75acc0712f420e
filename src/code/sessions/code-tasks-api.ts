import type { ViewerFile } from '@/files/file-viewer';
import { action, asRead, final, mutation, plainOnly, query } from '@/foundation/backend/reference';
import type { Sealed } from '@/secure/seal';

/** An answer to a session, as it leaves the phone. */
export type SentAnswer =
  | { kind: 'question'; answers: readonly QuestionAnswer[] }
  | { kind: 'approval'; decision: Decision }
  | { kind: 'secret'; sealed: Sealed }
  | { kind: 'decline' };

export type QuestionAnswer = { id: string; selected?: string[]; text?: string } | { id: string; skipped: true };
export type Decision = 'accept' | 'acceptForSession' | 'decline';

/** The backend functions of code sessions. */
export const codeTasksApi = {
  get: query<{ taskId: string }>('codeTasks:get'),
  start: asRead(mutation<{ taskId: string }>('codeTasks:start')),
  /** What the sessions of a thread want to know from the person. */
  asks: query<{ threadId: string }>('codeTasks:asks'),
  sendToCodeSession: plainOnly(asRead(mutation<{ askId: string; answer: SentAnswer }>('codeTasks:sendToCodeSession'))),
  notices: query<{ threadId: string }>('codeTasks:notices'),
  dismissNotice: mutation<{ taskId: string }>('codeTasks:dismissNotice'),
  /** Files of the computer that the thread's sessions work on. */
  desk: {
    preview: plainOnly(action<{ threadId: string; path: string }, ViewerFile | null>('codeTasks/desk:preview')),
    /** Answers a link that opens the session in the coding tool. */
    sessionForFile: plainOnly(final(action<{ threadId: string; path: string }, string>('codeTasks/desk:sessionForFile'))),
  },
};
