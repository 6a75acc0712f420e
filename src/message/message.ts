import { keepEqual } from '@/foundation/keep-equal';
import { compact, number } from '@/foundation/readers';

import { collectPictureSizes, type CardSizes, type PictureSizes } from './measured-sizes';
import { toPhases } from './message-phases';
import type { Phase } from './phases';
import { collectCardSizes } from './readers/card-sizes';
import { marked } from './readers/tolerant';
import type { CodeTarget, ServerAttachment, ServerRow } from './server-row';

/** A message as everything that draws it reads it. Fields without a value are absent. */
export type ChatMessage = UserMessage | AssistantMessage;

interface AnyMessage {
  id: string;
  content: string;
  createdAt: number;
  /** Known sizes of the pictures in it. */
  pictures?: PictureSizes;
  /** The thread is locked and not open here, so the content is empty. */
  sealed?: true;
  /** Spoken in a voice call. */
  voice?: true;
}

export interface UserMessage extends AnyMessage {
  role: 'user';
  attachments?: readonly ChatAttachment[];
  codeTarget?: CodeTarget;
}

export interface AssistantMessage extends AnyMessage {
  role: 'assistant';
  /** Names this edition of the reply: one that is written anew keeps its id. */
  edition?: string;
  /** "thinking", "searching" or "streaming" while it is written; then "complete", "stopped", "error" or none. */
  status?: string;
  phases: readonly Phase[];
  /** Known sizes of the cards in it. */
  cards?: CardSizes;
  outputTokens?: number;
  durationMs?: number;
  usageCost?: number;
}

/** Names what people set, answer and are shown in a reply: it is gone when the reply is written anew. */
export const editionOf = ({ id, edition = id }: Pick<AssistantMessage, 'id' | 'edition'>) => edition;

export interface ChatAttachment {
  id: string;
  name: string;
  size: number;
  type: string;
  url?: string;
  width?: number;
  height?: number;
  /** A picture that is still being uploaded. */
  arriving?: boolean;
}

export interface MessageHooks {
  /** The file on this phone that was sent as this attachment. */
  previewOf?: (attachmentId: string) => string | undefined;
  /** Whether a model paints pictures. */
  paints?: (model: string) => boolean;
}

const LIVE = ['thinking', 'searching', 'streaming'];

/** Whether this is a reply that is being written. */
export const isLiveRow = ({ role, status }: { role: string; status?: string }) =>
  role === 'assistant' && status !== undefined && LIVE.includes(status);

/** Leaves out what the app said to the model on the user's behalf. */
export function shownRows(rows: readonly ServerRow[]): readonly ServerRow[] {
  const isHidden = ({ role, auto }: ServerRow) => role === 'user' && auto === true;
  return rows.some(isHidden) ? rows.filter((row) => !isHidden(row)) : rows;
}

export function toChatMessage(row: ServerRow, { previewOf, paints }: MessageHooks = {}): ChatMessage {
  const pictures = collectPictureSizes(row);
  const common = {
    id: row.id,
    content: row.sealed ? '' : row.content,
    createdAt: row.createdAt,
    pictures,
    sealed: row.sealed ? (true as const) : undefined,
    voice: marked(row.voice),
  };
  if (row.role === 'user') {
    const attachments = row.attachments?.map((attachment) => toAttachment(attachment, pictures, previewOf));
    return compact({
      ...common,
      role: 'user' as const,
      attachments: attachments?.length ? attachments : undefined,
      codeTarget: row.codeTarget,
    });
  }
  return compact({
    ...common,
    role: 'assistant' as const,
    status: row.status,
    phases: toPhases(row, isLiveRow(row), paints),
    cards: collectCardSizes(row),
    outputTokens: number(row.outputTokens),
    durationMs: number(row.durationMs),
    usageCost: number(row.usageCost),
  });
}

function toAttachment(
  { id, name, size, type, url }: ServerAttachment,
  pictures: PictureSizes | undefined,
  previewOf: MessageHooks['previewOf'],
): ChatAttachment {
  const preview = previewOf?.(id);
  // A picture that was seen a moment ago must not load anew. Other local files are deleted once they are sent.
  const shown = /^image\//i.test(type) ? (preview ?? url) : (url ?? preview);
  const measured = url !== undefined && pictures && Object.hasOwn(pictures, url) ? pictures[url] : undefined;
  return compact({ id, name, size, type, url: shown, width: measured?.width, height: measured?.height });
}

/** The next version of a message, with every part that did not change taken from the previous one. */
export const reconcileMessage = (previous: ChatMessage | undefined, next: ChatMessage): ChatMessage => keepEqual(previous, next);
