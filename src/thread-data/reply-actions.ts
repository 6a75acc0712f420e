import type { OptimisticLocalStore } from 'convex/browser';
import type { ConvexReactClient } from 'convex/react';

import { removeWithWords } from '@/app-state/begun-words';
import { onePress } from '@/app-state/one-press';
import { threadHost } from '@/app-state/thread-host';
import { agreesTo } from '@/controls/agrees-to';
import { isMissingFunction } from '@/foundation/backend/errors';
import { soonCarries, untilDone } from '@/foundation/backend/line';
import type { SentAttachment } from '@/foundation/backend/message-parts';
import { reading, stillHolds, type Read } from '@/foundation/backend/read';
import { threadApi } from '@/foundation/backend/thread-api';
import { whileHere } from '@/foundation/forget-user';
import { tellFailure } from '@/foundation/tell-failure';
import { serializeAnswers, type Answer, type Question } from '@/message/questions';
import type { ServerRow } from '@/message/server-row';

import { cachedRows } from './cached-rows';
import { isLocalId } from './chat-book';
import { isStillIn } from './editions';
import { dropFormerValues } from './former-values';
import { hasLock, lockOf } from './locks';
import { editLockedMessage, retryLockedReply } from './locked-replies';
import { editMessage, type Saved } from './message-edit';
import { answered } from './open-question';
import { changeRow, changeRows } from './optimistic-rows';
import { dropKeptWords } from './outbox';
import { LockedThreadError, plainMutation } from './plain-calls';
import { replyAsRead } from './reply-as-read';
import { stopLiveReply, stopPaint, type PaintUnderWay } from './stop-reply';

/** What can be done with the messages of a thread. Each comes true when it went through; a failure has been told. */
export interface ReplyActions {
  /** Writes a reply again. */
  retry(messageId: string): Promise<boolean>;
  /** Lets a reply that was cut off go on. */
  carryOn(messageId: string): Promise<boolean>;
  /** Changes a message of the person, which said `over` when they began, and writes its reply again. */
  edit(messageId: string, content: string, over: string): Promise<Saved>;
  /** Begins a new thread that has this one's messages up to here. */
  branch(messageId: string): Promise<boolean>;
  /** Deletes everything after a message, once the person has agreed. */
  rollback(messageId: string): Promise<boolean>;
  answerQuestion(
    messageId: string,
    questions: readonly Question[],
    answers: Answer[],
    attachments?: readonly SentAttachment[],
  ): Promise<boolean>;
  stopPaint(paint: PaintUnderWay): Promise<boolean>;
}

interface MessagePlace {
  threadId: string;
  messageId: string;
}

const { messages, replyContinue, threads } = threadApi;

export function createReplyActions(client: ConvexReactClient, threadId: string | null): ReplyActions {
  /** Acts on a message that the backend has. One still on its way is left alone. */
  const on = async <T>(messageId: string, act: (message: MessagePlace) => Promise<T>) =>
    threadId !== null && !isLocalId(messageId) && act({ threadId, messageId });

  /** The same with two roads: the backend can't write the replies of a locked thread, so this phone does. */
  const onEither = <T>(messageId: string, roads: Record<'plain' | 'locked', (message: MessagePlace) => Promise<T>>) =>
    on(messageId, (message) => roads[hasLock(lockOf(client, message.threadId)) ? 'locked' : 'plain'](message));

  const retrying = (messageId: string, act: () => Promise<unknown>) =>
    goesThrough("Couldn't try that reply again", () => onePress({ name: `retry ${messageId}`, says: 'Trying again…' }, act));

  const asItStands = (message: MessagePlace) => ({ ...message, read: replyAsRead(client, message.threadId, message.messageId) });

  const writeAnew = async ({ read, ...message }: MessagePlace & { read: Read }) => {
    await plainMutation(client, message.threadId, messages.resetAssistantMessage, { ...message, read });
    dropFormerValues(client, message.threadId, message.messageId);
  };

  const retryLocked = ({ threadId, messageId }: MessagePlace) =>
    retrying(messageId, () => retryLockedReply(client, threadId, messageId));

  return {
    retry: (messageId) =>
      onEither(messageId, {
        locked: retryLocked,
        plain: (message) => retrying(messageId, () => writeAnew(asItStands(message))),
      }),

    carryOn: (messageId) =>
      onEither(messageId, {
        locked: retryLocked,
        plain: (message) =>
          retrying(messageId, () => {
            const stands = asItStands(message);
            return plainMutation(client, message.threadId, replyContinue.continueAssistantMessage, stands).catch((error: unknown) => {
              if (!isMissingFunction(error)) throw error;
              return writeAnew(stands);
            });
          }),
      }),

    edit: (messageId, content, over) =>
      onEither(messageId, {
        locked: (message) => editLockedMessage(client, message.threadId, messageId, content, over),
        plain: (message) =>
          editMessage(client, { ...message, content, over }).catch((error: unknown) => {
            if (!(error instanceof LockedThreadError)) throw error;
            // Another device has locked the thread while the words waited.
            dropKeptWords([message.threadId]);
            return editLockedMessage(client, message.threadId, messageId, content, over);
          }),
      }),

    branch: (messageId) =>
      on(messageId, async (message) => {
        if (hasLock(lockOf(client, message.threadId))) return false;
        const isTemporary = threadHost()?.isTemporary(message.threadId) ?? false;
        if (isTemporary && !(await agreesToSave())) return false;
        const press = { name: `branch ${messageId}`, says: 'Branching off…' };
        return goesThrough("Couldn't branch the thread", () =>
          onePress(press, async (isHere) => {
            const branch = await plainMutation(client, message.threadId, threads.branchThread, message);
            if (isHere()) void threadHost()?.openThread(branch.threadId, isTemporary);
          }),
        );
      }),

    rollback: (messageId) =>
      on(messageId, async (message) => {
        const read = reading(() => idsAfter(cachedRows(client, message.threadId), messageId));
        if (!(await agreesToRollBack())) return false;
        const act = async () => {
          // A reply under way isn't stopped for what won't happen.
          await soonCarries(client);
          await stillHolds(read);
          stopLiveReply(client, message.threadId);
          const rollBack = () =>
            client.mutation(threads.rollbackToMessage, { ...message, read }, {
              optimisticUpdate: (store) => changeRows(store, message.threadId, (rows) => upTo(rows, messageId)),
            });
          return removeWithWords(String(read.was).split(' '), rollBack);
        };
        const press = { name: `roll back ${messageId}`, says: 'Rolling back…' };
        return goesThrough("Couldn't roll the thread back", () => onePress(press, act));
      }),

    answerQuestion: (messageId, questions, answers, attachments = []) =>
      on(messageId, async (message) => {
        const host = threadHost();
        if (!host) {
          tellFailure("Couldn't send your answer");
          return false;
        }
        const asking = () => cachedRows(client, message.threadId)?.find(({ id }) => id === messageId);
        const streamId = asking()?.streamId;
        const answer = {
          text: serializeAnswers(questions, answers),
          ...(attachments.length > 0 && { attachments }),
          answering: { messageId, answers },
          async onSent() {
            const reply = asking();
            // It may have been written anew, and ask something else by now.
            if (!reply || !streamId || isStillIn(reply, streamId)) await recordAnswers(client, { ...message, streamId }, answers);
          },
        };
        return host.say(answer, message.threadId);
      }),

    stopPaint: (paint) =>
      on(paint.messageId, async () => {
        const isStopped = await stopPaint(client, paint);
        if (!isStopped) tellFailure("Couldn't stop the image");
        return isStopped;
      }),
  };
}

/** False also for an action that has told of its failure itself. */
async function goesThrough(title: string, act: () => Promise<unknown>): Promise<boolean> {
  try {
    return (await act()) !== false;
  } catch (error) {
    tellFailure(title, error);
    return false;
  }
}

const agreesToSave = () =>
  agreesTo(
    'Save branch',
    'Save a branch of this temporary chat?',
    'The messages up to here become an ordinary thread, which stays in your list. The temporary chat itself will be deleted.',
    { isDestructive: false },
  );

const agreesToRollBack = () =>
  agreesTo(
    'Roll back',
    'Roll back to this point?',
    "Everything after this message will be deleted, and it can't be undone.",
  );

/** A message that has come from another device since is one that nobody has agreed to lose. */
const idsAfter = (rows: readonly ServerRow[] = [], messageId: string) =>
  rows.slice(upTo(rows, messageId).length).map(({ id }) => id).join(' ');

function upTo(rows: readonly ServerRow[], messageId: string) {
  const last = rows.findIndex(({ id }) => id === messageId);
  return last < 0 ? rows : rows.slice(0, last + 1);
}

/** How long to wait after each refusal before the next try. */
const TRIES_AGAIN_MS = [1000, 5000, 30_000];

/** Notes on the question what was answered, unless it has been asked anew. */
export async function recordAnswers(
  client: ConvexReactClient,
  { threadId, messageId, streamId }: MessagePlace & { streamId?: string },
  answers: Answer[],
): Promise<void> {
  // The answers are the person's own words, which leave the phone only sealed in a locked thread.
  if (hasLock(lockOf(client, threadId))) return;
  const record = () =>
    untilDone(client, {
      async look() {
        const rows = (await client.query(messages.listForThread, { threadId })) as readonly ServerRow[];
        const asking = rows.find(({ id }) => id === messageId);
        return !asking || (streamId !== undefined && !isStillIn(asking, streamId)) || answered(asking, answers) === asking || undefined;
      },
      call: async () => {
        const optimisticUpdate = (store: OptimisticLocalStore) => changeRow(store, threadId, messageId, (row) => answered(row, answers));
        await plainMutation(client, threadId, messages.answerQuestionPhase, { threadId, messageId, answers }, { optimisticUpdate });
        return true;
      },
    });
  for (const wait of [...TRIES_AGAIN_MS, undefined]) {
    try {
      return void (await record());
    } catch (error) {
      if (wait === undefined || error instanceof LockedThreadError) throw error;
      await whileHere(new Promise((resolve) => setTimeout(resolve, wait)));
    }
  }
}
