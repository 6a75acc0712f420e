import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { LostLine } from '@/foundation/backend/line';
import { forgetUser, noteDataOwner } from '@/foundation/forget-user';
import { showAlert } from '@/platform/alert';

import { dropWords, endWords, takeUpWords, wordsAt } from './begun-words';
import { followTyping, SAVE_AFTER_MS, saveNow, savesAsTyped, useSavedText } from './save-as-typed';

vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));
vi.mock('@/platform/claims', () => ({ claim: async () => () => {}, claimNow: async () => () => {} }));

const place = { at: 'note 1' };
let stored = '';
let sent: string[] = [];
/** Says how the next saves end. */
let refusal: string | null = null;
/** The next save arrives, and nobody hears of it. */
let losesAnswer = false;
let onItsWay = Promise.resolve();
let isTaken = Promise.resolve();
/** Whether white space behind a text is stored. */
let keepsEnd = true;
/** Where there are versions, those that were kept. */
let versions: string[] | null = null;

savesAsTyped('note', {
  failed: "Couldn't save the note",
  saved: (_, at) => ({
    place: at,
    look: async () => (await onItsWay, stored),
    async save(text) {
      sent.push(text);
      await isTaken;
      if (refusal) throw new Error(refusal);
      stored = keepsEnd ? text : text.trimEnd();
      if (!losesAnswer) return;
      losesAnswer = false;
      throw new LostLine(true);
    },
    setAside: versions ? async (text) => versions?.push(text) : undefined,
  }),
});

const open = () => renderHook(({ live }) => useSavedText(place, live), { initialProps: { live: stored } });
const pass = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms));
let stop = () => {};
const start = async (owner = 'ana') => {
  noteDataOwner(owner);
  stop = followTyping({} as never);
  takeUpWords(owner);
  await pass();
};
/** The session ends by itself. */
const end = () => {
  stop();
  act(() => forgetUser());
};

beforeEach(async () => {
  vi.useFakeTimers();
  [stored, sent, refusal, versions, keepsEnd] = ['tea', [], null, null, true];
  [onItsWay, isTaken] = [Promise.resolve(), Promise.resolve()];
  await start();
});
afterEach(() => {
  act(() => endWords(place.at));
  end();
  vi.mocked(showAlert).mockClear();
  vi.useRealTimers();
});

/** Until the returned function is called, nobody can look at what is stored. */
function loseLine() {
  let arrive = () => {};
  onItsWay = new Promise((resolve) => (arrive = resolve));
  return () => arrive();
}

it('saves once the person pauses or leaves the field, and only what differs', async () => {
  const { result, unmount } = open();
  act(() => result.current.type('tea '));
  await pass(SAVE_AFTER_MS);
  expect(sent).toEqual([]);
  expect(result.current.text).toBe('tea ');
  act(() => result.current.type('tea a'));
  await pass(SAVE_AFTER_MS - 1);
  act(() => result.current.type('tea an'));
  await pass(SAVE_AFTER_MS);
  expect(result.current.status).toEqual({ step: 'saved', error: null });
  act(() => result.current.type('tea and milk'));
  saveNow(place.at);
  unmount();
  await pass(5000);
  expect(sent).toEqual(['tea an', 'tea and milk']);
});

it('saves blanks before a text, which can make code of it, but none behind it', async () => {
  const { result } = open();
  act(() => result.current.type('    tea '));
  await pass(5000);
  expect([stored, sent]).toEqual(['    tea ', ['    tea ']]);
  act(() => result.current.type('    tea  '));
  await pass(5000);
  expect(sent).toHaveLength(1);
});

it('leaves what is typed while it looks at what is stored', async () => {
  const { result } = open();
  act(() => result.current.type('milk'));
  const back = loseLine();
  await pass(SAVE_AFTER_MS);
  act(() => result.current.type('milk and tea'));
  back();
  await pass();
  expect([result.current.text, stored]).toEqual(['milk and tea', 'milk and tea']);
});

it('saves a text that came back while another one was on its way', async () => {
  const { result } = open();
  act(() => result.current.type('tea'));
  const back = loseLine();
  await pass(SAVE_AFTER_MS);
  act(() => result.current.type(''));
  let arrive = () => {};
  isTaken = new Promise((resolve) => (arrive = resolve));
  back();
  await pass();
  act(() => result.current.type('tea'));
  await pass(SAVE_AFTER_MS);
  arrive();
  await pass(5000);
  expect([sent, stored]).toEqual([['', 'tea'], 'tea']);
});

it('takes nothing for words of others that is stored without the blanks behind it', async () => {
  keepsEnd = false;
  const { result, rerender } = open();
  act(() => result.current.type('1. tea\n2. '));
  await pass(SAVE_AFTER_MS);
  rerender({ live: stored });
  act(() => result.current.type('tea\n2. '));
  expect(result.current.text).toBe('tea\n2. ');
});

it('goes on showing a line that stands there twice while it is saved', async () => {
  const { result } = open();
  act(() => result.current.type('tea\n\ntea'));
  isTaken = new Promise(() => {});
  await pass(SAVE_AFTER_MS);
  expect(result.current.text).toBe('tea\n\ntea');
});

it.each([
  ['another paragraph', 'tea\n\nmilk', 'tea\n\noat milk', 'green tea\n\noat milk'],
  ['another line', 'tea\nmilk\nsugar', 'tea\noat milk\nsugar', 'green tea\noat milk\nsugar'],
  ['the end of the only line', 'ask for tea', 'ask for tea and milk', 'ask for green tea and milk'],
])('doubles nothing when one writes on right after a save while others change %s', async (_, first, theirs, both) => {
  stored = '';
  const { result, rerender } = open();
  act(() => result.current.type(first));
  await pass(SAVE_AFTER_MS);
  stored = theirs;
  act(() => result.current.type(first.replace('tea', 'green tea')));
  rerender({ live: stored });
  expect(result.current.text).toBe(both);
  await pass(5000);
  expect(stored).toBe(both);
});

it('keeps showing what is saved before the stored text has come back with it', async () => {
  const { result, rerender } = open();
  act(() => result.current.type('tea\n\nmilk'));
  let arrive = () => {};
  isTaken = new Promise((resolve) => (arrive = resolve));
  await pass(SAVE_AFTER_MS);
  act(() => result.current.type('green tea\n\nmilk'));
  arrive();
  await pass();
  expect([result.current.text, stored]).toEqual(['green tea\n\nmilk', 'tea\n\nmilk']);
  rerender({ live: stored });
  expect(result.current.text).toBe('green tea\n\nmilk');
});

it('knows its own save beneath what was typed on from a text with the words of others', async () => {
  const { result, rerender } = open();
  act(() => result.current.type('tea\n\nmilk'));
  let arrive = () => {};
  isTaken = new Promise((resolve) => (arrive = resolve));
  await pass(SAVE_AFTER_MS);
  act(() => result.current.type('tea\n\nmilk, cold'));
  rerender({ live: 'black tea' });
  act(() => result.current.type('black tea\n\nmilk, cold!'));
  arrive();
  await pass();
  rerender({ live: 'black tea\n\nmilk' });
  expect(result.current.text).toBe('black tea\n\nmilk, cold!');
});

it('brings back what another device has written over, when both had written without a line', async () => {
  const { result } = open();
  const back = loseLine();
  for (const text of ['tea\n\nmilk', 'tea\n\nmilk, cold', 'tea\n\nmilk, cold!']) {
    act(() => result.current.type(text));
    await pass(SAVE_AFTER_MS);
  }
  back();
  await pass();
  expect(stored).toBe('tea\n\nmilk, cold!');
  stored = 'black tea';
  await pass(5000);
  expect(stored).toBe('black tea\n\nmilk, cold!');
});

it('brings back what another device has written over, when the answer to the save was lost', async () => {
  const { result } = open();
  losesAnswer = true;
  act(() => result.current.type('tea\n\nmilk'));
  await pass(SAVE_AFTER_MS + 1000);
  expect(stored).toBe('tea\n\nmilk');
  stored = 'black tea';
  await pass(5000);
  expect(stored).toBe('black tea\n\nmilk');
});

it('says nothing when the second look at a text that is saved fails', async () => {
  const { result, unmount } = open();
  act(() => result.current.type('milk'));
  await pass(SAVE_AFTER_MS);
  unmount();
  onItsWay = Promise.reject(new Error('Server Error'));
  onItsWay.catch(() => {});
  await pass(5000);
  expect(showAlert).not.toHaveBeenCalled();
  expect(wordsAt(place.at)).toBeUndefined();
});

it('keeps words of an earlier run that were written on, before what another device has written', async () => {
  const back = loseLine();
  const before = open();
  act(() => before.result.current.type('milk'));
  unmountSilently(before.unmount);
  end();
  versions = [];
  await start();
  await pass();
  const { result } = open();
  act(() => result.current.type('milk, cold'));
  stored = 'black tea';
  back();
  await pass(5000);
  expect([stored, versions]).toEqual(['milk, cold', ['black tea']]);
});

it('shows what another device writes, also beneath what is typed here', async () => {
  const { result, rerender } = open();
  rerender({ live: 'tea\n\nmilk' });
  expect(result.current.text).toBe('tea\n\nmilk');
  act(() => result.current.type('green tea\n\nmilk'));
  stored = 'tea\n\noat milk';
  rerender({ live: stored });
  expect(result.current.text).toBe('green tea\n\noat milk');
  // What came may be taken out again.
  act(() => result.current.type('green tea'));
  await pass(SAVE_AFTER_MS);
  expect(stored).toBe('green tea');
});

it('tells of a refusal where nobody sees it, and keeps the words', async () => {
  refusal = 'The disk is full.';
  const first = open();
  act(() => first.result.current.type('milk'));
  await pass(SAVE_AFTER_MS);
  expect(first.result.current.status).toEqual({ step: 'failed', error: refusal });
  expect(showAlert).not.toHaveBeenCalled();
  first.unmount();
  await pass();
  expect(showAlert).toHaveBeenCalledExactlyOnceWith("Couldn't save the note", refusal);
  refusal = null;
  const { result } = open();
  expect(result.current).toMatchObject({ text: 'milk', status: { step: 'failed' } });
  saveNow(place.at);
  await pass();
  expect(stored).toBe('milk');
});

it.each([
  ['a session that ended by itself', () => {}],
  ['a sign-out', () => dropWords('ana')],
])('keeps what was typed over %s for the same person alone', async (_, leave) => {
  const { result, unmount } = open();
  act(() => result.current.type('milk'));
  unmountSilently(unmount);
  leave();
  end();
  await start('ben');
  expect([sent, open().result.current.text]).toEqual([[], 'tea']);
  end();
  await start();
  await pass(SAVE_AFTER_MS);
  expect(sent).toEqual(['milk']);
});

/** The app is closed: nothing of it can still be sent. */
function unmountSilently(unmount: () => void) {
  stop();
  unmount();
}
