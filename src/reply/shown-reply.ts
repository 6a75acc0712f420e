import { useEffect, useState } from 'react';

import type { AssistantMessage } from '@/message/message';
import { isTerminal } from '@/message/questions';
import type { FadePace } from '@/prose/fade-clock';
import { noteShownText } from '@/thread-data/shown-text';

import { createPhaseGate } from './phase-gate';
import { useReveal } from './reveal';
import type { RevealClock } from './reveal-clock';

/** What is to be seen of a reply by now. */
interface ShownReply {
  text: string;
  phases: AssistantMessage['phases'];
  /** There is more to come, or to be shown. */
  arriving: boolean;
  /** Words are appearing. */
  writing: boolean;
  /** Every word that has arrived is to be seen. */
  caughtUp: boolean;
  pace: FadePace;
}

/** Plays a reply out as it arrives. A failed one has no words of its own. `fresh`: it began before the person's eyes. */
export function useShownReply({ id, status, content, phases }: AssistantMessage, clock: RevealClock, fresh = true): ShownReply {
  const isLive = !isTerminal(status);
  const { text, caughtUp, pace } = useReveal(status === 'error' ? '' : content, isLive, clock, fresh);
  const [letThrough] = useState(createPhaseGate);

  useEffect(() => {
    if (isLive) noteShownText(id, text);
  }, [isLive, id, text]);

  return {
    text,
    phases: letThrough(phases, text.length, caughtUp),
    arriving: isLive || !caughtUp,
    writing: !caughtUp || status === 'streaming',
    caughtUp,
    pace,
  };
}
