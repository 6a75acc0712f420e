/*
 * Asks for each of the service's replies, one test apiece in one shared app, and waits until its
 * end is on the screen.
 */
import { it } from 'vitest';

import { replies } from '../../service/replies';
import { openSignedIn } from './app';
import { lastWords } from './last-words';

const { ask, until, words, rest } = await openSignedIn();

/** What stands at the end of replies that don't end in words. */
const ENDS: Record<string, string> = {
  blocks: 'Ask for the table',
  error: 'Try again',
  feature: 'See plans',
  limit: 'Upgrade',
  'many blocks': 'Part 56',
  media: 'A boat on its way',
  overloaded: 'Try again',
  'session limit': 'Upgrade',
  values: 'One more',
};

// An entry in ENDS goes before the reply's own last words. An empty end never matches, so such a
// reply fails instead of passing at once.
it.each([...replies])('draws "%s"', async (name, reply) => {
  await ask(`show ${name}`);
  const end = ENDS[name] ?? lastWords(reply);
  await until(`"${end}"`, () => end && words().join(' ').includes(end));
  await rest();
});
