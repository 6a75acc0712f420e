/*
 * Walks one signed-in app through the library, the store, a locked thread and a code session. The
 * tests share the app, so those that open other screens press their way back to the chat, where
 * the next ones write.
 */
import { expect, it } from 'vitest';

import { openSignedIn } from './app';

const PASSWORD = 'An old pier in winter';

const { press, type, see, say, ask, until, named, rest, words } = await openSignedIn();
/**
 * Looks for a text that is exactly the reply, so the question "echo One" doesn't count as "One".
 * Stop must be gone as well, so a reply that is still running isn't taken for a finished one.
 */
const replied = (text: string) => until(`the reply "${text}"`, () => words().includes(text) && !named('Stop'));

it('opens the library and a document in it', async () => {
  await press('Open sidebar');
  await press('Library');
  await press('Letter to the landlord');
  await rest();
  await press('Close');
  await press('Close');
  await press('Back to Chat');
});

it('opens the store, and what is installed from it', async () => {
  await press('Open sidebar');
  await press('Integrations');
  await press('Manage installed');
  await see('Winding clocks');
  await press('Back');
  await press('Close');
  await press('Back to Chat');
});

// "One" is written after the lock is set. After Lock now it must be gone from the screen even with
// the password typed in, and come back once Unlock is pressed. The same constant sets the password
// and opens the thread, so the two can't drift apart.
it('locks a thread, writes in it, shuts it and opens it again', async () => {
  await ask('echo Before');
  await replied('Before');
  await press('Thread options');
  await press('Lock');
  await press('Set a password');
  await type('Password', PASSWORD);
  await type('Confirm password', PASSWORD);
  await press('Lock this thread');
  await see('Save your recovery key');
  await press('Copy');
  await press('I saved it');
  await press('Continue');
  await say('echo One');
  await replied('One');

  await press('Thread options');
  await press('Lock now');
  await type('Password', PASSWORD);
  expect(words()).not.toContain('One');
  await press('Unlock');
  await replied('One');
});

it('starts a code session and answers it', async () => {
  await ask('show session');
  // Nothing that lets something run takes a press before it has stood still.
  await see('Start');
  await rest();
  await press('Start');
  // The card of the last question takes a moment to go.
  const answer = async (question: RegExp, decision: string) => {
    await see(question);
    await rest();
    await press(decision);
  };
  // One request is approved and the next declined, in the order in which they come, and the
  // session must still go on to its closing text.
  await answer(/^npm install/, 'Approve');
  await answer(/^rm -rf/, 'Decline');
  await see(/^As a table/);
});
