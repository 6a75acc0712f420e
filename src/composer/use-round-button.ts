import { readinessOf, type DraftAttachment } from '@/attachments/draft-attachment';
import { tap } from '@/foundation/haptics';
import { useStore } from '@/foundation/store';

import { replyEnterPref, type ReplyEnter } from './composer-prefs';
import type { RoundMode } from './round-button';
import { roundFace, type ComposerState } from './round-face';

interface Options extends Pick<ComposerState, 'dictation' | 'running' | 'sending'> {
  text: string;
  attachments: readonly DraftAttachment[];
  /** The message is for a code session, which can't be steered. */
  forCode: boolean;
  onSend: () => void;
  onSendWhileReplying: (way: ReplyEnter) => void;
  onStop: () => void;
  /** Ends the dictation. */
  onDone: () => void;
  /** Given where a voice call can be started. */
  onCall?: () => void;
}

/** What the composer's last button and the keyboard's "Send" do now. */
export function useRoundButton(options: Options) {
  const { text, attachments, forCode, onSend, onSendWhileReplying, onStop, onDone, onCall, ...state } = options;
  const replyEnter = useStore(replyEnterPref);
  const hasFiles = attachments.length > 0;
  const { mode, enabled, canSend } = roundFace({
    ...state,
    hasContent: text.trim() !== '' || hasFiles,
    hasFiles,
    readiness: readinessOf(attachments),
    whileReplying: forCode ? 'queue' : replyEnter,
    voice: onCall !== undefined,
  });

  const withTap = (act: () => void) => () => {
    tap();
    act();
  };
  const acts: Record<RoundMode, () => void> = {
    send: onSend,
    steer: () => onSendWhileReplying('steer'),
    queue: () => onSendWhileReplying('queue'),
    stop: withTap(onStop),
    done: withTap(onDone),
    voice: () => onCall?.(),
    busy: () => {},
  };
  /** Holding the button takes the other way. Files can't steer. */
  const otherWay = mode === 'steer' ? acts.queue : hasFiles ? acts.busy : acts.steer;

  const isWhileReplying = mode === 'steer' || mode === 'queue';

  return {
    button: {
      mode,
      enabled,
      onPress: acts[mode],
      onLongPress: isWhileReplying ? otherWay : undefined,
    },
    pressSendKey(takesOther: boolean) {
      if (canSend) (takesOther && isWhileReplying ? otherWay : acts[mode])();
    },
  };
}
