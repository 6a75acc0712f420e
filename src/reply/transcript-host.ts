import { createContext, useContext } from 'react';

import type { FlightRequest } from '@/flights/flight-request';

import type { Viewport } from './viewport';

/** What a transcript gives its rows. */
export interface TranscriptHost {
  viewport: Viewport;
  /** Asks for a flight that begins with the next commit. */
  requestFlight(request: FlightRequest): void;
  /** Keeps a reply hidden until the message that it answers has landed. Gives what ends the hold. */
  holdReply(key: string, release: () => void): () => void;
  /** The person has a reply written anew: shows what it answers, with the room under it. */
  showTurnOf(messageId: string): void;
  /** Hears, with the row's key, that a reply has finished playing out. */
  replyFinished(key: string): void;
}

export const TranscriptHostContext = createContext<TranscriptHost | null>(null);

export function useTranscriptHost(): TranscriptHost {
  const host = useContext(TranscriptHostContext);
  if (!host) throw new Error('A transcript row was drawn outside a transcript.');
  return host;
}
