import { apiOrigin, localOrigin } from '@/foundation/build-settings';
import { waitFor } from '@/foundation/calling-off';
import { fromUtf8 } from '@/foundation/crypto/encodings';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { number, record, text } from '@/foundation/readers';
import { createStore } from '@/foundation/store';
import { streamingFetch } from '@/platform/streaming-fetch';

import { readLines } from './read-lines';

/** A reply of a locked thread while this phone writes it. */
export interface LockedTurn {
  text: string;
  reasoning: string;
  /** The first words of the answer have arrived. */
  started: boolean;
}

export interface WireMessage {
  role: string;
  content: string;
}

interface TurnRequest {
  threadId: string;
  assistantId: string;
  model: string;
  thinking: boolean;
  /** The whole conversation in plain words, the oldest first. */
  messages: readonly WireMessage[];
  token: string;
}

interface TurnOutcome {
  text: string;
  /** The model has said that this is all. Without it, an error or a stop the reply was cut off. */
  done: boolean;
  outputTokens?: number;
  durationMs?: number;
  /** A sentence for the person. */
  error?: string;
  /** By the person. */
  stopped: boolean;
}

const SILENCE_MS = 90_000;
const NOTHING_YET: LockedTurn = { text: '', reasoning: '', started: false };

const SILENT = 'The model stopped responding. Try again.';
const NO_BODY = 'The server sent no reply. Try again.';
export const NO_SERVER = "Korvu can't reach the server. Check your connection and try again.";
export const NOT_WRITTEN = "Korvu couldn't write this reply. Try again.";

/** By the reply's message id. Every change replaces the turn's record. */
const lockedTurns = createStore<ReadonlyMap<string, LockedTurn>>(new Map());
const requests = new Map<string, AbortController>();

export const lockedTurnOf = (replyId: string) => lockedTurns.get().get(replyId);
export const subscribeToLockedTurns = lockedTurns.subscribe;

forgetOnSignOut('replies of locked threads', () => {
  for (const request of requests.values()) request.abort();
  requests.clear();
  lockedTurns.set(new Map());
});

const show = (replyId: string, turn: LockedTurn) =>
  lockedTurns.set((turns) => (turns.get(replyId) === turn ? turns : new Map(turns).set(replyId, turn)));

export const stopLockedTurn = (replyId: string) => requests.get(replyId)?.abort();

export const isLockedTurnRunning = (replyId: string) => requests.has(replyId);

/** To be called once the reply is stored, so that its words don't blink in between. */
export function clearLockedTurn(replyId: string): void {
  requests.delete(replyId);
  if (!lockedTurns.get().has(replyId)) return;
  lockedTurns.set((turns) => new Map([...turns].filter(([id]) => id !== replyId)));
}

/** Shows words that were written before. */
export const showLockedTurn = (replyId: string, written: string) =>
  show(replyId, { text: written, reasoning: '', started: true });

/** Has a reply written, and shows it as it comes. Never fails. */
export async function runLockedTurn({ token, ...request }: TurnRequest): Promise<TurnOutcome> {
  const { threadId, assistantId, model, thinking, messages } = request;
  const aborter = new AbortController();
  const { signal } = aborter;
  requests.set(assistantId, aborter);
  let turn = NOTHING_YET;
  show(assistantId, turn);

  let isSilent = false;
  let silence: ReturnType<typeof setTimeout> | undefined;
  const heard = () => {
    clearTimeout(silence);
    silence = setTimeout(() => {
      isSilent = true;
      aborter.abort();
    }, SILENCE_MS);
  };
  const outcome: Pick<TurnOutcome, 'done' | 'outputTokens' | 'durationMs' | 'error'> = { done: false };

  /** True when the event is the last one. */
  const take = (line: Uint8Array): boolean => {
    const event = eventIn(line);
    if (!event) return false;
    heard();
    const said = text(event.v) ?? '';
    if (event.t === 'delta') turn = { ...turn, text: turn.text + said, started: true };
    if (event.t === 'reasoning') turn = { ...turn, reasoning: turn.reasoning + said };
    if (event.t === 'done') {
      Object.assign(outcome, { done: true, outputTokens: number(event.outputTokens), durationMs: number(event.durationMs) });
    }
    if (event.t === 'error') outcome.error = text(event.message) || undefined;
    return event.t === 'done' || event.t === 'error';
  };

  heard();
  try {
    const response = await waitFor(
      streamingFetch(`${safeOrigin()}/locked-stream`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
        body: JSON.stringify({ threadId, assistantId, model, thinking, ui: true, messages }),
        signal,
      }),
      signal,
    );
    if (!response.body) throw new Error(NO_BODY);
    await readLines(response.body, signal, take, () => {
      if (!signal.aborted) show(assistantId, turn);
    });
  } catch (error) {
    if (isSilent) outcome.error = SILENT;
    else if (!signal.aborted) outcome.error = wordsFor(error);
  } finally {
    clearTimeout(silence);
  }
  if (requests.get(assistantId) === aborter) requests.delete(assistantId);
  return { ...outcome, text: turn.text, stopped: signal.aborted && !isSilent };
}

/** The words of the thread leave the phone here, so nobody on the way may read them. */
function safeOrigin(): string {
  if (!apiOrigin.startsWith('https://') && apiOrigin !== localOrigin) throw new Error(NOT_WRITTEN);
  return apiOrigin;
}

function eventIn(line: Uint8Array): Record<string, unknown> | undefined {
  try {
    return record(JSON.parse(fromUtf8(line))) ?? undefined;
  } catch {
    return undefined;
  }
}

function wordsFor(error: unknown): string {
  if (!(error instanceof Error)) return NOT_WRITTEN;
  if (error instanceof TypeError || /fetch failed|network/i.test(error.message)) return NO_SERVER;
  return error.message || NOT_WRITTEN;
}
