/*
 * The text breaks off mid-sentence at the part that ends the reply; the rest of the sentence
 * follows it.
 */
import type { Reply } from '../chat/reply';

export const stopped: Reply = {
  about: 'A reply that stands as if you had stopped it',
  title: 'A reply that was stopped',
  parts: ['Three things are worth knowing about sourdough. The first is that the starter is alive, and like most living things it', { ends: 'stopped' }, ' would rather be warm than cold.'],
};
