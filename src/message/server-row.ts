/** A message as `messages.listForThread` gives it. Fields that older or newer backends may fill otherwise are unknown. */
export interface ServerRow {
  id: string;
  role: 'user' | 'assistant';
  content: string;
  createdAt: number;
  /** The content is sealed: the thread is locked. */
  sealed?: unknown;
  /** Spoken in a voice call. */
  voice?: unknown;
  attachments?: readonly ServerAttachment[];
  pictureSizes?: unknown;
  cardSizes?: unknown;

  /** Sent by the app on the user's behalf, and not shown. */
  auto?: unknown;
  /** What a code session did, on the message that reports it to the model. */
  codeResult?: unknown;
  /** The code session that the message was sent to. */
  codeTarget?: CodeTarget;

  status?: string;
  phases?: unknown;
  model?: string;
  /** Whether the model was asked to think, in a locked thread. */
  thinking?: unknown;
  /** The body in which the reply grows; another one when it is written again. */
  streamId?: string;
  outputTokens?: unknown;
  durationMs?: unknown;
  usageCost?: unknown;
}

export interface ServerAttachment {
  id: string;
  name: string;
  size: number;
  type: string;
  url?: string;
}

export interface CodeTarget {
  taskId: string;
  title: string;
  project?: string;
}
