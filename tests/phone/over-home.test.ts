/*
 * Drives one signed-in app through sheets, a picture viewer and a notification, to check what lies
 * on top and that one can get back from it. The tests share this app, so each starts on the screen
 * that the one before it left.
 */
import { setTimeout as wait } from 'node:timers/promises';

import { it } from 'vitest';

import { openSignedIn } from './app';

const { press, see, ask, tapAbout, until, words, named, rest, pullDown, phone } = await openSignedIn();

it('opens sheets in which one can scroll back up', async () => {
  await ask('show work');
  await until('the reply', () => words().join(' ').includes('forgotten its port') && !named('Stop'));
  await press('Thread options');
  await press('Files');
  await rest();
  await pullDown();
  await press(/Shows the work/);
  await rest();
  await pullDown();
  await press('Open sidebar');
  await press('Settings');
  await press('Billing');
  await press('Compare plans');
  await rest();
  await press('Close');
  await press('Back');
  await press('Close');
  await press('Back to Chat');
});

// The picture is opened from a document in the library. After the tap the notification's thread
// must show, and neither the picture nor Favorites may still be found.
it('opens a picture over the text that holds it, and a tapped notification over neither', async () => {
  await press('Open sidebar');
  await press('Library');
  await press('Letter to the landlord');
  await press('The view from the flat');
  await see('Save image');
  await tapAbout('A name for the boat');
  await see(/^Pilchard/);
  await until('all else to go', () => !named('The view from the flat') && !named('Favorites'));
});

it('turns to the next picture for somebody who can’t swipe', async () => {
  await ask('show pictures');
  await see(/^The road is my favourite/);
  await rest();
  await press(/^View image: Hills/);
  await see(/^1 of/);
  // It can be turned once it has flown in, which no view tells.
  await wait(1500);
  // Found by the action that it offers to screen readers, not by its label. Views without such
  // actions are passed over.
  const picture = await until('the picture', () => phone.views().find(({ props }) => props.accessibilityActions?.some(({ name }: { name: string }) => name === 'next')));
  phone.touch(picture, 'topAccessibilityAction', { actionName: 'next' });
  await see(/^2 of/);
  await press('Previous');
  await see(/^1 of/);
  await press('Close');
});
