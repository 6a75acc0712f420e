import { useConvex } from 'convex/react';
import { useEffect, useState } from 'react';

import { giveBack, placeOf } from '@/app-state/begun-words';
import type { DraftAttachment } from '@/attachments/draft-attachment';
import type { Notice } from '@/attachments/notice';
import type { Attachments } from '@/attachments/use-attachments';
import { clearCodeTarget, type CodeSendTarget } from '@/code/sessions/code-target';
import type { FlightOrigin } from '@/flights/flights';
import { askAhead } from '@/foundation/backend/line';
import type { OutgoingMessage, SentMentions } from '@/foundation/backend/message-parts';
import { whileHere } from '@/foundation/forget-user';
import { tap } from '@/foundation/haptics';
import { createStore, useStorePart } from '@/foundation/store';
import { composing } from '@/platform/composing';
import { useSteadyCallback } from '@/platform/steady-callback';
import { pendingSendsOf } from '@/thread-data/chat-book';
import { isDeleted } from '@/thread-data/kept-threads';
import { outbox } from '@/thread-data/outbox';
import { useWhileReplying } from '@/thread-data/use-while-replying';

import { takeIntoHand, useLeftBehindLock, useReturned, type WrittenFor } from './chat-words';
import type { ComposedMessage } from './composed-message';
import type { ReplyEnter } from './composer-prefs';
import type { Draft } from './draft';
import { isStillShown, shownTiles } from './shown-tiles';

interface Options extends WrittenFor {
  draft: Draft;
  text: string;
  files: Attachments;
  codeTarget: CodeSendTarget | null;
  say: (notice: Notice | null) => void;
  /** Comes true when the message was sent. The person has been told when it was not. */
  onSend: (message: ComposedMessage) => Promise<boolean>;
  /** What a text names. */
  sentWith: (text: string) => SentMentions;
  measure: () => FlightOrigin | null;
  /** The message takes its tiles along. */
  onFly: () => void;
  /** Its words leave the field. */
  onLeave: () => void;
}

/** Whether what was sent last in a chat waits for a line. The outbox is the last to hear of it. */
const isWaitingIn = (chatKey: string, threadId: string | null) =>
  pendingSendsOf(chatKey).some(({ waits }) => waits) ||
  (threadId !== null && outbox.get().some((entry) => entry.waits && entry.threadId === threadId));

/** The roads by which a draft leaves the composer. */
export function useSending(options: Options) {
  const { draft, text: written, files, chatKey, codeTarget, say, onSend, sentWith, measure, onFly, onLeave, ...place } = options;
  const { threadId, projectId, temporary } = place;
  const client = useConvex();
  useEffect(() => {
    if (written) askAhead(client);
  }, [client, written]);
  const whileReplying = useWhileReplying(place);
  /** By chat, the last message on its way: it holds up no other chat, and no other message once it waits for a line. */
  const [underWay] = useState(() => createStore<ReadonlyMap<string, object>>(new Map()));
  const hasLast = useStorePart(underWay, (chats) => chats.has(chatKey));
  const isWaiting = useStorePart(outbox, () => isWaitingIn(chatKey, threadId));
  const isSending = hasLast && !isWaiting;
  const isHeldUp = () => underWay.get().has(chatKey) && !isWaitingIn(chatKey, threadId);

  const isStillIn = useSteadyCallback((key: string) => key === chatKey);
  useReturned(options, say);
  useLeftBehindLock(options);

  /**
   * Empties the composer at once, so that the next message can be written. What is not taken comes back; else the phone's
   * copies go, but for those that are still `needed`.
   */
  async function leave(
    hand: (message: OutgoingMessage) => Promise<boolean>,
    needed: (draft: DraftAttachment) => boolean = () => false,
  ) {
    if (isHeldUp()) return;
    const [mine, sentAt] = [{}, Date.now()];
    underWay.set((chats) => new Map(chats).set(chatKey, mine));
    tap();
    const { text } = draft.get();
    const mentions = sentWith(text.trim());
    const { sent, drafts } = files.release();
    onLeave();
    draft.replace('', 0);
    say(null);
    if (codeTarget) clearCodeTarget();

    const handed = hand({
      text: text.trim(),
      attachments: sent,
      mentions,
      ...(codeTarget && { codeTarget: { taskId: codeTarget.taskId, title: codeTarget.label } }),
    });
    const isTaken = await whileHere(handed).catch((error: unknown) => {
      console.warn("The composer's send handler threw.", error);
      return false;
    });
    underWay.set((chats) => new Map([...chats].filter(([, last]) => last !== mine)));
    if (isTaken) return files.discard(drafts.filter((each) => !needed(each)));
    const back = { text, files: drafts, returned: [{ text, sentAt }], more: { ...(codeTarget && { codeTarget }), ...(projectId && { projectId }) } };
    // Its chat takes it into hand once the word that is being composed there has ended.
    if (isStillIn(chatKey)) return threadId !== null && composing.get() ? giveBack(placeOf(options), back) : takeIntoHand(options, back);
    // A temporary chat is deleted as soon as it is left.
    if (temporary && threadId !== null) return files.discard(drafts);
    const isGone = threadId !== null && isDeleted(client, threadId);
    giveBack(placeOf(isGone ? { threadId: null } : options), back);
  }

  return {
    waiting: whileReplying.waiting,
    /** The chat's last message is still on its way, and no other can leave. */
    isSending,

    send() {
      if (isHeldUp()) return;
      const { attachments } = files;
      const origin = measure();
      const shown = shownTiles(attachments);
      if (origin && attachments.length > 0) onFly();
      void leave((message) => onSend({ ...message, shown, origin }), isStillShown);
    },

    sendWhileReplying: (way: ReplyEnter) =>
      void leave(async (message) => {
        const refusal = await whileReplying.send(way, message);
        if (refusal !== null) say({ message: refusal });
        return refusal === null;
      }),

    async takeBack(waitingId: string) {
      const refusal = await whileReplying.remove(waitingId);
      if (refusal !== null) say({ message: refusal });
    },
  };
}
