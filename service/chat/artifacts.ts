import { table } from '../backend/tables';

type Document = { id: string; title: string; content: string; format: 'markdown' | 'code'; fileName?: string; language?: string; shortId: string; version: number };
type Page = { id: string; title: string; content: string; kind: 'inline' | 'full'; runtime?: 'react'; shortId: string; version: number };
type CodeTask = { id: string; session: string; title: string; computerId: string; projectId: string; pulls: Record<string, unknown>[] };

/** Things that replies make beside their text. */
export const documents = table<Document>('documents');
export const pages = table<Page>('pages');
export const codeTasks = table<CodeTask>('codeTasks');

/** A code session of a thread that calls for the person. */
type CodeNotice = { id: string; threadId: string; title: string; project: string; state: 'asked' | 'failed' };

export const codeNotices = table<CodeNotice>('codeNotices');
