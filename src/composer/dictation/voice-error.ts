/** Why speech did not become words, as a sentence for the person. */
export class VoiceError extends Error {
  override name = 'VoiceError';
}
