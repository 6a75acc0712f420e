import { useEffect } from 'react';

import { isTerminal } from '@/attachments/questions';
import type { AssistantMessage } from '@/chat/message';
import { noteShownText } from '@/locked/shown-text';
import type { FadePace } from '@/prose/fade-clock';

/** What is to be seen of a reply by now. */
export interface ShownReply {
  text: string;
  phases: AssistantMessage['phases'];
  /** There is more to come. */
  arriving: boolean;
  /** Words are appearing. */
  writing: boolean;
  pace: FadePace;
}

/** Shows a reply as far as it has arrived. A failed one has no words of its own. */
export function useShownReply({ id, status, content, phases }: AssistantMessage): ShownReply {
  const text = status === 'error' ? '' : content;
  const arriving = !isTerminal(status);
  useEffect(() => {
    if (arriving) noteShownText(id, text);
  }, [arriving, id, text]);
  return { text, phases, arriving, writing: status === 'streaming', pace: 'calm' };
}
