import type { CodeAsk } from './code-ask';

/** An answer on its way to the session that asked. */
export interface AskFlight {
  /** "sent": the backend has it; "sending": it is being handed to the computer. */
  stage: 'idle' | 'pressed' | 'sent' | 'sending';
  /** How many answers the computer did not take. */
  failures: number;
}

export const AT_REST: AskFlight = { stage: 'idle', failures: 0 };

export function afterSending(flight: AskFlight, isTaken: boolean): AskFlight {
  if (!isTaken) return { ...flight, stage: 'idle' };
  return flight.stage === 'pressed' ? { ...flight, stage: 'sent' } : flight;
}

/** The flight in view of the ask as it stands now. Another phone may have answered it. */
export function inViewOf(flight: AskFlight, { sending, error }: Pick<CodeAsk, 'sending' | 'error'>): AskFlight {
  if (sending) return flight.stage === 'sending' ? flight : { ...flight, stage: 'sending' };
  const hasFailed = flight.stage === 'sending' || (flight.stage === 'sent' && error !== undefined);
  return hasFailed ? { stage: 'idle', failures: flight.failures + 1 } : flight;
}
