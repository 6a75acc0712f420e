import type { Readiness } from '@/attachments/draft-attachment';

import type { ReplyEnter } from './composer-prefs';
import type { RoundMode } from './round-button';

export interface ComposerState {
  /** There are words or attachments. */
  hasContent: boolean;
  hasFiles: boolean;
  readiness: Readiness;
  dictation: 'idle' | 'opening' | 'recording' | 'transcribing';
  /** A reply is being written. */
  running: boolean;
  /** How a message written meanwhile goes out. */
  whileReplying: ReplyEnter;
  /** The last message is still on its way. */
  sending: boolean;
  /** A voice call can be started from here. */
  voice: boolean;
}

interface RoundFace {
  mode: RoundMode;
  enabled: boolean;
  /** The draft may be sent now. */
  canSend: boolean;
}

/** What the composer's round button does at this moment. */
export function roundFace(state: ComposerState): RoundFace {
  const { hasContent, hasFiles, readiness, dictation, running, whileReplying, sending, voice } = state;
  const canSend = !sending && hasContent && (readiness === 'ready' || readiness === 'empty');
  const face = (mode: RoundMode, enabled: boolean) => ({ mode, enabled, canSend });

  if (dictation === 'transcribing') return face('busy', false);
  if (dictation !== 'idle') return face('done', dictation === 'recording');
  if (running && hasContent) return face(hasFiles ? 'queue' : whileReplying, canSend);
  if (running) return face('stop', true);
  if (hasContent || !voice) return face('send', canSend);
  return face('voice', true);
}
