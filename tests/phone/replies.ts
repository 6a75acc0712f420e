import { it } from 'vitest';

import { replies } from '../../service/replies';
import { openSignedIn } from './app';
import { lastWords } from './last-words';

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

/** `replies-1.test.ts` to `replies-3.test.ts` each draw a third of all replies, side by side. */
const SHARES = 3;

export async function drawShare(share: 1 | 2 | 3) {
  const { ask, until, words, rest, meant } = await openSignedIn();
  it.each([...replies].filter((_, place) => place % SHARES === share - 1))('draws "%s"', async (name, reply) => {
    // One of its pages wants a script that can't be had.
    if (name === 'guessing') meant.push("This couldn't be loaded");
    await ask(`show ${name}`);
    const end = ENDS[name] ?? lastWords(reply);
    await until(`"${end}"`, () => end && words().join(' ').includes(end));
    await rest();
  });
}
