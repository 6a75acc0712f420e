import { jsonEqual } from '@/foundation/json-equal';
import { reconcileMessage, toChatMessage, type ChatMessage, type MessageHooks } from '@/message/message';
import { withAnswers, type Answer } from '@/message/questions';
import type { ServerRow } from '@/message/server-row';

import type { ChatBook, PendingSend } from './chat-book';
import { editionIn, noteEdition } from './editions';
import { heldBack, keyOf } from './row-handover';

/** A message as it stands in the transcript. */
export interface DrawnRow {
  /** Stays the same while a message being sent turns into its server row. */
  key: string;
  message: ChatMessage;
  /** The stream in which the reply grows. */
  streamId: string | null;
  /** Only on rows that stand for a message which the backend has not shown yet. */
  pending?: PendingSend['state'];
  /** There is no line to send it over. */
  waits?: true;
}

interface Sources {
  server: readonly ServerRow[] | undefined;
  pending: readonly PendingSend[];
  paints: MessageHooks['paints'];
}

/** What a chat draws, and what it was made from. */
export interface DrawnResult extends Sources {
  rows: readonly DrawnRow[];
  /** The sends whose two server rows have arrived. */
  echoed: readonly string[];
  byKey: ReadonlyMap<string, { row: DrawnRow; server?: ServerRow }>;
}

const NOTHING_ECHOED: readonly string[] = [];

/**
 * Lays out a chat: its server rows, then what is being sent. Everything that did not change stays the same object, so
 * that only changed rows are drawn again.
 */
export function mergeRows(
  book: ChatBook,
  { server, pending, paints, previewOf }: Sources & Pick<MessageHooks, 'previewOf'>,
): DrawnResult {
  const former = book.drawn;
  if (former && former.server === server && former.pending === pending && former.paints === paints) return former;
  if (server && server !== former?.server) book.seen = new Set(server.map(({ id }) => id));

  const rows: DrawnRow[] = [];
  const byKey = new Map<string, { row: DrawnRow; server?: ServerRow }>();
  const draw = (candidate: DrawnRow, from?: ServerRow) => {
    const row = reconcileRow(former?.byKey.get(candidate.key)?.row, candidate);
    rows.push(row);
    byKey.set(row.key, { row, server: from });
  };

  const arrived = new Set<string>();
  const isHeldBack = heldBack(book, pending);
  for (const from of server ?? []) {
    if (isHeldBack?.(from.id)) continue;
    arrived.add(from.id);
    const key = keyOf(book, from);
    const known = former?.paints === paints ? former?.byKey.get(key) : undefined;
    if (known?.server && jsonEqual(known.server, from)) {
      rows.push(known.row);
      byKey.set(key, { row: known.row, server: from });
    } else {
      const message = toChatMessage(from, { paints, previewOf });
      if (message.role === 'assistant') message.edition = noteEdition(from);
      draw({ key, message, streamId: from.streamId ?? null }, from);
    }
  }

  const echoed: string[] = [];
  for (const send of pending) {
    const hasMessage = send.sent !== undefined && arrived.has(send.sent.userMessageId);
    const hasReply = send.sent !== undefined && arrived.has(send.sent.assistantId);
    if (hasMessage && hasReply) {
      echoed.push(send.localId);
      continue;
    }
    const time = Math.max(send.createdAt, (rows.at(-1)?.message.createdAt ?? 0) + 1);
    if (!hasMessage) draw(standInMessage(send, time));
    // Nobody writes a reply to it yet.
    if (!hasReply && (send.sent || !send.waits)) draw(standInReply(send, time + 1));
  }

  const answered = withSentAnswers(rows, pending);
  const isSame = former?.rows.length === answered.length && answered.every((row, index) => row === former.rows[index]);
  book.drawn = {
    server,
    pending,
    paints,
    rows: isSame ? former.rows : answered,
    echoed: echoed.length > 0 ? echoed : NOTHING_ECHOED,
    byKey,
  };
  return book.drawn;
}

function reconcileRow(former: DrawnRow | undefined, next: DrawnRow): DrawnRow {
  if (!former) return next;
  const message = reconcileMessage(former.message, next.message);
  const isSame =
    message === former.message &&
    next.streamId === former.streamId &&
    next.pending === former.pending &&
    next.waits === former.waits;
  return isSame ? former : { ...next, message };
}

function standInMessage({ localId, sent, text, attachments, codeTarget, state, waits }: PendingSend, time: number): DrawnRow {
  return {
    key: localId,
    message: {
      id: sent?.userMessageId ?? localId,
      role: 'user',
      content: text.trim(),
      createdAt: time,
      ...(attachments.length > 0 && { attachments }),
      ...(codeTarget && { codeTarget }),
    },
    streamId: null,
    pending: state,
    ...(waits && !sent && { waits }),
  };
}

function standInReply({ replyLocalId, sent, stopped, state }: PendingSend, time: number): DrawnRow {
  return {
    key: replyLocalId,
    message: {
      id: sent?.assistantId ?? replyLocalId,
      role: 'assistant',
      content: '',
      createdAt: time,
      ...(sent && { edition: editionIn(sent.assistantId, sent.streamId) }),
      status: stopped ? 'stopped' : 'thinking',
      phases: [],
    },
    streamId: (!stopped && sent?.streamId) || null,
    pending: state,
  };
}

/** The answered version of a row, kept so that each merge gives the same one. */
const answeredRows = new WeakMap<DrawnRow, { answers: Answer[]; row: DrawnRow }>();

/** Shows a question as answered while its answers are on their way. */
function withSentAnswers(rows: DrawnRow[], pending: readonly PendingSend[]): DrawnRow[] {
  let answered = rows;
  for (const { answering } of pending) {
    const asking = answering && answered.find(({ message }) => message.id === answering.messageId);
    if (!asking) continue;
    const row = answeredRow(asking, answering.answers);
    answered = answered.map((each) => (each === asking ? row : each));
  }
  return answered;
}

function answeredRow(asking: DrawnRow, answers: Answer[]): DrawnRow {
  const known = answeredRows.get(asking);
  if (known?.answers === answers) return known.row;
  const message = withAnswers(asking.message, answers);
  const row = message === asking.message ? asking : { ...asking, message };
  answeredRows.set(asking, { answers, row });
  return row;
}
