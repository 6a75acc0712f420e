import { useRef } from 'react';

import { clearCodeTarget, restoreCodeTarget, type CodeSendTarget } from '@/code/code-target';
import type { FlightOrigin } from '@/flights/flights';
import { press } from '@/foundation/haptics';
import { useWhileReplying } from '@/thread-data/use-while-replying';

import type { ComposedMessage } from './composed-message';
import type { ReplyEnter } from './composer-prefs';
import type { Draft } from './draft';
import type { ComposerNotice } from './notice';

interface Options {
  draft: Draft;
  threadId: string | null;
  codeTarget: CodeSendTarget | null;
  say: (notice: ComposerNotice | null) => void;
  /** Comes true when the message was sent. The person has been told when it was not. */
  onSend: (message: ComposedMessage) => Promise<boolean>;
  measure: () => FlightOrigin | null;
}

/** The roads by which a draft leaves the composer. */
export function useSending({ draft, threadId, codeTarget, say, onSend, measure }: Options) {
  const whileReplying = useWhileReplying(threadId);
  const isUnderWay = useRef(false);

  /** Empties the composer at once, so that the next message can be written. What is not taken comes back. */
  async function leave(hand: (text: string) => Promise<boolean>) {
    const { text } = draft.get();
    if (isUnderWay.current || text.trim() === '') return;
    isUnderWay.current = true;
    press();
    const taking = hand(text);
    draft.replace('', 0);
    say(null);
    if (codeTarget) clearCodeTarget();

    const isTaken = await taking.catch((error: unknown) => {
      console.warn("The composer's send handler threw.", error);
      return false;
    });
    isUnderWay.current = false;
    if (isTaken) return;

    const since = draft.get().text;
    const restored = since.trim() === '' ? text : `${text}\n${since}`;
    draft.replace(restored, restored.length);
    if (codeTarget) restoreCodeTarget(codeTarget);
  }

  return {
    waiting: whileReplying.waiting,

    send: () =>
      leave(async (text) =>
        onSend({
          text: text.trim(),
          origin: measure(),
          ...(codeTarget && { codeTarget: { taskId: codeTarget.taskId, title: codeTarget.label } }),
        }),
      ),

    sendWhileReplying: (way: ReplyEnter) =>
      leave(async (text) => {
        const refusal = await whileReplying.send(way, {
          text,
          ...(codeTarget && { codeTarget: { taskId: codeTarget.taskId, title: codeTarget.label } }),
        });
        if (refusal !== null) say({ message: refusal });
        return refusal === null;
      }),

    async takeBack(waitingId: string) {
      const refusal = await whileReplying.remove(waitingId);
      if (refusal !== null) say({ message: refusal });
    },
  };
}
