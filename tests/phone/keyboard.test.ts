import { setTimeout as wait } from 'node:timers/promises';
import { expect, it } from 'vitest';

import { openSignedIn } from './app';
import { SCREEN } from './native/screen-size';

const { press, type, ask, lookAway, until, words, named, views } = await openSignedIn();

/** What can be scrolled to below the last words of the open thread. */
const roomBelow = () => views().flatMap(({ props, animated }) => ({ ...props, ...animated }).contentInset?.bottom ?? []);

it('keeps no room for the keyboard below a reply that is longer than the screen', async () => {
  await ask('show blocks');
  await until('the reply', () => words().join(' ').includes('Ask for the table') && !named('Stop'));
  await until('the room to go', () => Math.max(...roomBelow()) === 0);
});

/** Longer than React needs to hear where a move has ended. */
const SETTLED_MS = 2000;

/** The composer stands at the foot of the screen, and not above a keyboard. */
const isDown = () => named('Message')!.frame!.pageY > SCREEN.height * 0.8;

it('brings the composer down with the keyboard, however long the app then stands still', async () => {
  await type('Message', 'Half a thought');
  await until('the composer to rise', () => !isDown());
  await wait(SETTLED_MS);
  await lookAway(isDown);
  await wait(SETTLED_MS);
  await press('Open sidebar');
  await press('Back to Chat');
  expect(isDown()).toBe(true);
});
