import { useLayoutEffect, useState } from 'react';

import { FLIGHT_LANDS_MS, peekFlight, REPLY_BEAT_MS } from '@/flights/flights';
import { useTranscriptHost } from '@/reply/transcript-host';

import { AssistantMessage, type AssistantMessageProps } from './assistant-message';

interface Props extends AssistantMessageProps {
  /** The key of the message being sent that it answers. */
  answers: string | null;
}

/** A reply, which shows no sign before the message that it answers has landed. */
export function ReplyRow({ answers, ...message }: Props) {
  const { holdReply } = useTranscriptHost();
  const [heldFor, setHeldFor] = useState(() => (answers !== null && peekFlight(answers) ? answers : null));

  // Before the flight is launched, which may release the reply at once.
  useLayoutEffect(() => {
    if (heldFor === null) return;
    const release = () => setHeldFor(null);
    const unhold = holdReply(heldFor, release);
    const timer = setTimeout(release, FLIGHT_LANDS_MS + REPLY_BEAT_MS);
    return () => {
      unhold();
      clearTimeout(timer);
    };
  }, [heldFor, holdReply]);

  return heldFor === null ? <AssistantMessage {...message} /> : null;
}
