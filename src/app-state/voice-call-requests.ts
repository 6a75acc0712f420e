import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStorePart } from '@/foundation/store';

/** Asks the frame, which holds the calls, for one. */
type VoiceRequest =
  /**
   * Without a thread the call begins a new one, in the project if there is one. A link may come from any web page, so the
   * person is asked before it opens the microphone.
   */
  | { kind: 'call'; threadId: string | null; projectId?: string | null; byLink?: true }
  /** What is held and how is the demo call's own matter. */
  | { kind: 'demo'; hold: unknown; options: unknown };

/** Nobody wants a call any more that was asked for longer ago. */
const LASTS_MS = 60_000;

let pending: { request: VoiceRequest; at: number } | null = null;
const taker = createStore<(() => void) | null>(null);

/** Whether there is anybody who makes calls. */
export const useTakesCalls = () => useStorePart(taker, (take) => take !== null);

/** Takes the place of a request that still waits. */
export function requestVoice(request: VoiceRequest): void {
  pending = { request, at: Date.now() };
  taker.get()?.();
}

/** Each request is given once. */
export function takeVoiceRequest(): VoiceRequest | null {
  const taken = pending;
  pending = null;
  return taken && Date.now() - taken.at <= LASTS_MS ? taken.request : null;
}

/** One listener at a time hears of new requests. */
export function onVoiceRequest(listener: () => void): () => void {
  taker.set(() => listener);
  return () => {
    if (taker.get() === listener) taker.set(null);
  };
}

forgetOnSignOut('wanted voice call', () => void (pending = null));
