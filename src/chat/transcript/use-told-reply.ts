import { useEffect, useState } from 'react';

import { phaseLabel } from '@/code/step-words/phase-label';
import { useAnnounced } from '@/controls/form/announced';
import type { AssistantMessage } from '@/message/message';
import { useSteadyCallback } from '@/platform/steady-callback';
import { spokenReply } from '@/reply/spoken-reply';

/** Steps come faster than anybody would want to hear of them. */
const STEP_EVERY_MS = 5000;
const FIRST = 'Thinking';

/** What the reply is doing, told now and then. */
function useActivity({ phases }: AssistantMessage, isArriving: boolean): string {
  const [told, setTold] = useState(FIRST);
  if (!isArriving && told !== FIRST) setTold(FIRST);
  const look = useSteadyCallback(() => {
    const step = phases.findLast(({ pending }) => pending);
    if (step) setTold(phaseLabel(step));
  });
  useEffect(() => {
    if (!isArriving) return;
    const timer = setInterval(() => look(), STEP_EVERY_MS);
    return () => clearInterval(timer);
  }, [isArriving, look]);
  return told;
}

/** A failure is told by its own card. */
function endOf({ status, content, phases }: AssistantMessage): string {
  if (status === 'complete') return spokenReply(content, phases);
  return status === 'stopped' ? 'Stopped' : '';
}

/** Has a screen reader follow a reply from its first sign to its end. Gives whether it came before the person's eyes. */
export function useToldReply(message: AssistantMessage, isArriving: boolean): boolean {
  const [isFollowed, setIsFollowed] = useState(isArriving);
  if (isArriving && !isFollowed) setIsFollowed(true);
  // What changes in it later, such as an answered question, doesn't have it read out again.
  const [end, setEnd] = useState<string | null>(null);
  const isOver = isFollowed && !isArriving;
  if (isOver !== (end !== null)) setEnd(isOver ? endOf(message) : null);
  const activity = useActivity(message, isArriving);
  useAnnounced(isArriving ? activity : end);
  return isFollowed;
}
