/** Why speech did not become words, as a sentence for the person. */
export class VoiceError extends Error {
  override name = 'VoiceError';
}

export const ENDED_BY_LOCK = 'The thread was locked, so what you said in it was dropped.';
