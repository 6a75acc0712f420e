/*
 * Drives one signed-in app through drafts, replies, scrolling, a dialog and notifications. The
 * cases share the app and its storage, so each starts from what those before it left behind. A
 * test that fills the phone or changes the pace of replies sets it back itself, and two cases run
 * on one platform only.
 */
import { expect, inject, it } from 'vitest';

import { openSignedIn, PACE } from './app';
import { allWithin, isText, wordsOf } from './native/view-tree';

const { ask, phone, press, see, type, until, rest, turn, named, words } = await openSignedIn();
const { storage, keyboard } = phone;
const on = inject('platform');

it('keeps what was written before the phone was full', async () => {
  const isKept = (text: string) => [...storage.files].some(([uri, kept]) => uri.startsWith('file:///documents/begun') && String(kept).includes(text));
  await type('Message', 'Bread');
  await until('the words to be kept', () => isKept('Bread'));
  storage.isFull = true;
  await type('Message', 'Bread and salt');
  // Waits for a write that was really turned away. Otherwise room could return before the app had
  // tried.
  await until('the phone to be full', () => storage.refused > 0);
  storage.isFull = false;
  // A refused write leaves its file empty, so this holds only if the app didn't write straight
  // over its last good copy.
  expect(isKept('Bread')).toBe(true);
  await type('Message', 'Bread and oil');
  await until('the words to be kept again', () => isKept('Bread and oil'));
});

it('has the reply and the words begun when the person comes back after minutes', async () => {
  await turn('pace', { pace: 3 });
  await ask('show work');
  // The reply must still be under way when the person leaves.
  await see('Stop');
  await type('Message', 'Half a thought');
  await phone.leaveFor(5 * 60_000);
  await turn('pace', { pace: PACE });
  await until('the reply', () => words().join(' ').includes('forgotten its port') && !named('Stop'));
  expect(named('Message')?.text).toBe('Half a thought');
});

it('has short code and file names copied with the words around them', async () => {
  await ask('echo Run `npm test` in `app.json` now');
  await see('Run npm test in app.json now');
});

it('leaves a thread in its place when its words are touched', async () => {
  await ask('echo Plain words');
  await press('Plain words');
});

it.runIf(on === 'ios')('goes to the top of a thread with wide content when the status bar is tapped', async () => {
  await ask('echo Once\n\n| a | b |\n|---|---|\n| 1 | 2 |\n\n```\nlong = 1\n```');
  await see('long = 1');
  await rest();
  const scrolled = phone.scrolledByStatusBar();
  // Wide tables and code may scroll on their own. Finding the first words within the view that
  // moved shows that it was the thread.
  expect(scrolled && allWithin(scrolled).filter(isText).map(wordsOf)).toContain('Once');
});

it.runIf(on === 'android')('opens a window for a name with the keyboard', async () => {
  await ask('echo One');
  await see('One');
  await press('Thread options');
  await press('Rename');
  await see('Rename thread');
  await until('the keyboard', keyboard.isUp);
  await press('Cancel');
});

it('opens the thread of each tapped notification, also of two with one tag', async () => {
  const list = await until('the threads to be kept', () => storage.files.get('file:///cache/kept-v1/threads.json'));
  const threads: { id: string; title: string }[] = JSON.parse(String(list)).value;
  const tap = (title: string, date: number) => {
    const threadId = threads.find((thread) => thread.title === title)?.id;
    // Both responses carry the identifier 'replies' and differ only in date and thread, so an app
    // that told them apart by identifier would miss the second.
    const request = { identifier: 'replies', content: { data: { threadId } }, trigger: null };
    phone.tell('ExpoNotificationsEmitter', 'onDidReceiveNotificationResponse', { notification: { date, request } });
  };
  tap('Why dusk is red', 1);
  await see(/lost on the way/);
  tap('Eggs on spinach', 2);
  await see('Eggs on spinach');
});
