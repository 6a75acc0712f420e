import { useConvex } from 'convex/react';
import { useState } from 'react';

import type { DraftAttachment } from '@/attachments/draft-attachment';
import type { Notice } from '@/attachments/notice';
import type { Attachments } from '@/attachments/use-attachments';
import { clearCodeTarget, restoreCodeTarget, type CodeSendTarget } from '@/code/sessions/code-target';
import type { FlightOrigin } from '@/flights/flights';
import type { OutgoingMessage, SentAttachment, SentMentions } from '@/foundation/backend/message-parts';
import { whileHere } from '@/foundation/forget-user';
import { tap } from '@/foundation/haptics';
import { createStore, useStorePart } from '@/foundation/store';
import { useIsThreadOpen } from '@/locked/thread-keys';
import { useSteadyCallback } from '@/platform/steady-callback';
import { isDeleted, keepsWords } from '@/thread-data/kept-threads';
import { endEntry, putInOutbox } from '@/thread-data/outbox';
import { useIsListedLocked } from '@/thread-data/thread-summaries';
import { useWhileReplying } from '@/thread-data/use-while-replying';

import type { ComposedMessage } from './composed-message';
import type { ReplyEnter } from './composer-prefs';
import type { Draft } from './draft';
import { draftPlace, giveBack, useReturnedDrafts, type ReturnedDraft } from './returned-drafts';
import { isStillShown, shownTiles } from './shown-tiles';
import { useLeftDraft } from './use-left-draft';
import { useLockedWords } from './use-locked-words';

interface Options {
  draft: Draft;
  files: Attachments;
  /** Of the chat that the composer writes for. */
  chatKey: string;
  threadId: string | null;
  /** The project that a new chat begins in. */
  projectId: string | null;
  temporary: boolean;
  codeTarget: CodeSendTarget | null;
  say: (notice: Notice | null) => void;
  /** Comes true when the message was sent. The person has been told when it was not. */
  onSend: (message: ComposedMessage) => Promise<boolean>;
  /** What a text names. */
  sentWith: (text: string) => SentMentions;
  measure: () => FlightOrigin | null;
  /** The message takes its tiles along. */
  onFly: () => void;
}

/** The roads by which a draft leaves the composer. */
export function useSending(options: Options) {
  const { draft, files, chatKey, codeTarget, say, onSend, sentWith, measure, onFly, ...place } = options;
  const { threadId, projectId, temporary } = place;
  const client = useConvex();
  const whileReplying = useWhileReplying(place);
  /** By chat: one whose message is still on its way holds up no other. */
  const [underWay] = useState(() => createStore<ReadonlySet<string>>(new Set()));
  const isSending = useStorePart(underWay, (chats) => chats.has(chatKey));

  const mayKeep = () => !temporary && keepsWords(client, threadId);
  const entryOf = (text: string, attachments: readonly SentAttachment[]) => ({
    kind: 'message' as const,
    threadId,
    projectId,
    text,
    attachments,
    ...(codeTarget && { codeTarget: { taskId: codeTarget.taskId, title: codeTarget.label } }),
  });
  useLeftDraft(() => {
    const { text } = draft.get();
    const ready = files.attachments.flatMap(({ sent }) => sent ?? []);
    return mayKeep() && (text.trim() || ready.length > 0) ? entryOf(text, ready) : null;
  });

  const take = ({ text, files: drafts, codeTarget: target }: ReturnedDraft) => {
    const since = draft.get().text;
    const restored = since.trim() === '' ? text : `${text}\n${since}`;
    draft.replace(restored, restored.length);
    files.restore(drafts);
    if (target) restoreCodeTarget(target);
  };
  const isStillIn = useSteadyCallback((key: string) => key === chatKey);
  /** Has words wait where they belong. Those that are `apart` join no others. */
  const putBack = (
    text: string,
    { sent, drafts }: ReturnType<Attachments['release']>,
    { at = threadId, isKept = mayKeep(), apart = false }: { at?: string | null; isKept?: boolean; apart?: boolean },
  ) => {
    const entry = putInOutbox({ ...entryOf(text, sent), threadId: at }, { isKept, isBack: true });
    const first = apart && at === null && !temporary ? entry : undefined;
    const onTaken = () => endEntry(entry);
    giveBack(draftPlace({ ...place, threadId: at }), { text, files: drafts, codeTarget, onTaken, first });
  };
  const isOpen = useIsThreadOpen(threadId);
  const isShut = useIsListedLocked(threadId) && !isOpen;
  useReturnedDrafts({
    place: isShut ? null : draftPlace(place),
    take,
    isFree: () => draft.get().text.trim() === '' && files.attachments.length === 0,
    setAside() {
      // A file that is still being stored can't wait elsewhere.
      if (files.attachments.some(({ sent }) => !sent)) return;
      const { text } = draft.get();
      draft.replace('', 0);
      putBack(text, files.release(), { apart: true });
    },
  });
  useLockedWords(draft, threadId);

  /**
   * Empties the composer at once, so that the next message can be written. What is not taken comes back; else the phone's
   * copies go, but for those that are still `needed`.
   */
  async function leave(
    hand: (message: OutgoingMessage) => Promise<boolean>,
    needed: (draft: DraftAttachment) => boolean = () => false,
  ) {
    if (underWay.get().has(chatKey)) return;
    underWay.set((chats) => new Set(chats).add(chatKey));
    tap();
    const couldKeep = mayKeep();
    const { text } = draft.get();
    const mentions = sentWith(text.trim());
    const { sent, drafts } = files.release();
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
    underWay.set((chats) => new Set([...chats].filter((chat) => chat !== chatKey)));
    if (isTaken) return files.discard(drafts.filter((each) => !needed(each)));
    // The person may be in another chat by now, and this one deleted.
    const apart = !isStillIn(chatKey);
    const isGone = apart && !temporary && threadId !== null && isDeleted(client, threadId);
    putBack(text, { sent, drafts }, { apart, ...(isGone && { at: null, isKept: couldKeep }) });
  }

  return {
    waiting: whileReplying.waiting,
    /** The chat's last message is still on its way, and no other can leave. */
    isSending,

    send() {
      if (underWay.get().has(chatKey)) return;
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
