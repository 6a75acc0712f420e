import type { Value } from 'convex/values';

import { table, type Reader } from '../backend/tables';

/** One recorded step of a reply. The fields beside these depend on the kind. */
export type Phase = {
  kind: string;
  /** Where in the reply's text the step stands. */
  contentOffset?: number;
  pending?: boolean;
  [field: string]: unknown;
};

export type Attachment = {
  id: string;
  name: string;
  size: number;
  type: string;
  storageId?: string;
  url?: string;
  width?: number;
  height?: number;
  text?: string;
  skippedReason?: string;
};

/** What goes with a message beside its words, whether it is sent now or waits in the queue. */
export type Sending = {
  content: string;
  attachments?: Attachment[];
  /** What the words name with "@". */
  integrations?: { serverId: string; name: string }[];
  skills?: { installId: string; name: string }[];
  codeTarget?: string;
  options: { model: string; thinking: boolean; routed?: boolean };
};

export type Thread = {
  id: string;
  title: string;
  titleStatus: 'generating' | 'ready';
  createdAt: number;
  updatedAt: number;
  unseen: boolean;
  /** Temporary chats are in no list. */
  incognito?: boolean;
  device?: string;
  /** The project that it is in. */
  folderId?: string;
  pinnedAt?: number;
  /** Under which everyone can read it. */
  shareId?: string;
  branchedFromThreadId?: string;
  /** A locked thread has its words in sealed form only. */
  lock?: { version: number; salt: string; iterations: number; passwordWrapped: string; recoveryWrapped: string };
  lockedTitle?: string;
};

/** A project. */
export type Folder = {
  id: string;
  name: string;
  order: number;
  description?: string;
  /** What every chat in it follows. */
  instructions?: string;
  createdAt: number;
  updatedAt: number;
};

type Status = 'thinking' | 'searching' | 'streaming' | 'complete' | 'stopped' | 'error';

export type Message = {
  id: string;
  threadId: string;
  role: 'user' | 'assistant';
  content: string;
  /** The content is sealed. */
  sealed?: true;
  createdAt: number;
  /** Spoken in a call. */
  voice?: boolean;
  attachments?: Attachment[];
  integrations?: Sending['integrations'];
  skills?: Sending['skills'];
  codeTarget?: string;
  options?: Sending['options'];
  /** What was set in the blocks of the thread when it was sent, for the model to read. */
  set?: string[];
  /** Not written by the person: it tells the model how a code session ended. */
  auto?: true;
  codeResult?: { session: string; title: string; computerId: string; projectId: string; pulls: object[] };
  pictureSizes?: { url: string; width: number; height: number }[];
  cardSizes?: { kind: 'visual' | 'diagram'; key: string; width: number; height: number }[];
  /** Of replies: */
  status?: Status;
  phases?: Phase[];
  model?: string;
  /** Whether the model was asked to think, in a locked thread. */
  thinking?: boolean;
  streamId?: string;
  outputTokens?: number;
  durationMs?: number;
  usageCost?: number;
  /** The text that an error has taken the place of. */
  cutOff?: string;
};

/** The text of a reply as it grows. The reply's row follows it less often. */
export type Stream = { id: string; text: string; status: 'streaming' | 'complete' | 'error' };

type Waiting = Sending & { id: string; threadId: string; createdAt: number; steer: boolean };

/** What the person has set in an interactive block of a reply. */
type SavedControl = { id: string; threadId: string; messageId: string; block: number; control: string; value: Value };

export const threads = table<Thread>('threads');
export const folders = table<Folder>('folders');
export const messages = table<Message>('messages');
export const streams = table<Stream>('streams');
export const waiting = table<Waiting>('waiting');
export const savedControls = table<SavedControl>('savedControls');

export const LIVE: readonly Status[] = ['thinking', 'searching', 'streaming'];

export const isLive = (message: Message | undefined) => message?.status !== undefined && LIVE.includes(message.status);

export function threadOf(db: Reader, threadId: string): Thread {
  const thread = db.get(threads, threadId);
  if (!thread) throw new Error('Thread not found');
  return thread;
}

export function folderOf(db: Reader, folderId: string): Folder {
  const folder = db.get(folders, folderId);
  if (!folder) throw new Error('Folder not found');
  return folder;
}

export function messageOf(db: Reader, threadId: string, messageId: string): Message {
  threadOf(db, threadId);
  const message = db.get(messages, messageId);
  if (message?.threadId !== threadId) throw new Error('Message not found');
  return message;
}
