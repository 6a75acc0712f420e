/*
 * Asks each sentence in one signed-in app, presses what it names, and compares all that was heard
 * with what is expected.
 */
import { expect, it } from 'vitest';

import { SENTENCES } from '../sentences';
import { openSignedIn } from './app';

const { ask, see, rest, press, until, heard } = await openSignedIn();

it.each(SENTENCES)('says what happens after "$says"', async ({ says, presses = [], hears }) => {
  // The cases share this list, so what earlier ones left goes first.
  heard.length = 0;
  await ask(says);
  for (const name of presses) {
    await see(name);
    await rest();
    await press(name);
  }
  const said = () => heard.filter((words) => words !== 'Thinking');
  await until(`the last of ${hears.length} sentences`, () => said().length >= hears.length);
  expect(said()).toEqual(hears.map((words) => (typeof words === 'string' ? words : expect.stringMatching(words))));
});
