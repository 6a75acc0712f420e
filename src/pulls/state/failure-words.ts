import { RpcError } from '@/code/relay/rpc';

import { prUnavailableWords } from '../records/unavailable-words';

const DROPPED = 'The connection to that computer dropped. Check whether that went through.';
/** Longer words are a tool's, not meant for people. */
const LONGEST = 160;
const MADE_FOR_MACHINES = /\bat\s\S+\s\(|Schema|Missing key/;

/** A failure in a sentence for the person. */
export function failureWords(failure: unknown, fallback: string): string {
  if (failure instanceof RpcError && failure.lost) return DROPPED;
  const words = failure instanceof Error ? failure.message.trim() : '';
  return words && words.length <= LONGEST && !MADE_FOR_MACHINES.test(words) ? words : fallback;
}

/** Like `failureWords`, and says what is wrong on the computer, however long its tools talk about it. */
export function reasonOf(failure: unknown, fallback: string): string {
  const said = failure instanceof RpcError && !failure.lost ? `${failure.message} ${failure.tag ?? ''}` : '';
  return prUnavailableWords(said, 'Your computer') ?? failureWords(failure, fallback);
}

/** Why something couldn't be read. Nothing can have gone through, so a lost line says why it was lost. */
export const readingReasonOf = (failure: unknown, fallback: string): string =>
  failure instanceof RpcError && failure.lost ? failure.message : reasonOf(failure, fallback);
