import { afterEach, expect, it } from 'vitest';

import { LostLine } from '@/foundation/backend/line';

import { begunWords, endWords, wordsAt, writeWords } from './begun-words';
import { saveWords, type SavedText } from './self-saving';

const place = { at: 'note', savesItself: true };
const handedOn = () => [...begunWords.get().values()].map(({ text }) => text);
afterEach(() => [...begunWords.get().keys()].forEach(endWords));

/** What is stored, and what happens to each save in turn. */
function backend(stored: string | null, ...fates: ((text: string) => void)[]) {
  const there = { stored, saves: 0, aside: [] as string[] };
  const save = async (text: string) => {
    there.saves += 1;
    const fate = fates.shift();
    if (fate) return fate(text);
    there.stored = text;
  };
  const text: SavedText = { place, save, look: async () => there.stored };
  const setAside = async (words: string) => there.aside.push(words);
  return { there, text, withVersions: { ...text, setAside } };
}

const OVER = 'tea\n\nmilk';
const write = (text: string, over = OVER) => writeWords(place, { text, over });

it('saves what was typed, also meanwhile, and is done after another look', async () => {
  const { there, text } = backend(OVER, (sent) => {
    there.stored = sent;
    write('green tea, hot\n\nmilk');
  });
  write('green tea\n\nmilk');
  await saveWords(text);
  await saveWords(text);
  expect(there).toMatchObject({ stored: 'green tea, hot\n\nmilk', saves: 2 });
  await saveWords(text);
  expect([there.saves, wordsAt(place.at)]).toEqual([2, undefined]);
});

it.each([
  ['the changes of both', 'tea\n\noat milk', false, 'green tea\n\noat milk', []],
  ['both texts of one block, where there is no place for the other', 'black tea\n\nmilk', false, 'black tea\n\ngreen tea\n\nmilk', []],
  ['the other text of the same block elsewhere', 'black tea\n\noat milk', true, 'green tea\n\noat milk', ['black tea\n\noat milk']],
])('keeps %s when another device has written, even while the line was gone', async (_, theirs, hasVersions, stored, aside) => {
  const { there, text, withVersions } = backend(OVER, () => {
    there.stored = theirs;
    throw new LostLine(true);
  });
  write('green tea\n\nmilk');
  await saveWords(hasVersions ? withVersions : text);
  expect(there).toMatchObject({ stored, aside });
});

it('keeps both texts of one block when the backend turns out to keep no versions', async () => {
  const { there, text } = backend('black tea\n\nmilk');
  write('green tea\n\nmilk');
  await saveWords({ ...text, setAside: async () => false });
  expect(there.stored).toBe('black tea\n\ngreen tea\n\nmilk');
});

it('has what an earlier run has left give way in the block that was written anew', async () => {
  const { there, withVersions } = backend('black tea\n\nmilk');
  write('green tea\n\noat milk');
  await saveWords(withVersions, () => true);
  expect(there).toMatchObject({ stored: 'black tea\n\noat milk', aside: ['green tea\n\noat milk'] });
});

it('leaves out what was deleted here, also when that save was lost', async () => {
  const { there, withVersions } = backend(OVER, () => {
    there.stored = 'tea\n\noat milk';
    throw new LostLine(true);
  });
  write('milk');
  await saveWords(withVersions);
  expect(there).toMatchObject({ stored: 'oat milk', aside: [] });
});

it('knows its own text that has arrived unseen', async () => {
  const { there, withVersions } = backend(OVER, (sent) => {
    there.stored = `${sent}\n\nsugar`;
    write('green tea, hot\n\nmilk');
    throw new LostLine(true);
  });
  write('green tea\n\nmilk');
  await saveWords(withVersions);
  expect(there).toMatchObject({ stored: 'green tea, hot\n\nmilk\n\nsugar', aside: [] });
});

it.each([
  ['another block', 'tea\n\noat milk', 'green tea\n\noat milk'],
  ['the same block', 'black tea\n\nmilk', 'black tea\n\ngreen tea\n\nmilk'],
])('brings its words back when another device has written over them in the same moment, in %s', async (_, theirs, both) => {
  const { there, withVersions } = backend(OVER);
  write('green tea\n\nmilk');
  await saveWords(withVersions);
  there.stored = theirs;
  await saveWords(withVersions);
  expect(there.stored).toBe(both);

  // The other device looks again as well, and finds its words.
  endWords(place.at);
  writeWords(place, { text: theirs, over: OVER, more: { sent: theirs, as: theirs, isThere: true } });
  await saveWords(withVersions);
  expect(there).toMatchObject({ stored: both, saves: 2, aside: [] });
});

it('lets its words rest where another device has set them aside', async () => {
  const { there, withVersions } = backend(OVER);
  write('green tea\n\nmilk');
  await saveWords(withVersions);
  there.stored = 'black tea\n\nmilk';
  await saveWords({ ...withVersions, isAside: async (text) => text === 'green tea\n\nmilk' });
  expect([there.stored, wordsAt(place.at)]).toEqual(['black tea\n\nmilk', undefined]);
});

it('keeps what is refused for the next try, and hands over what has no place any more', async () => {
  const refused = new Error('Not now.');
  const { there, text } = backend(OVER, () => {
    throw refused;
  });
  write('mine');
  await expect(saveWords(text)).rejects.toBe(refused);
  expect(wordsAt(place.at)?.text).toBe('mine');
  there.stored = null;
  await saveWords(text);
  expect(handedOn()).toEqual(['mine']);
  expect(wordsAt(place.at)).toBeUndefined();
});

it('hands over what was typed while the text was deleted', async () => {
  const { text } = backend(OVER, () => write('green tea, hot\n\nmilk'));
  write('green tea\n\nmilk');
  await saveWords({ ...text, save: async (sent) => (await text.save(sent), null) });
  expect(handedOn()).toEqual(['green tea, hot']);
});

it('writes nothing in place of words that were given up while the other text was set aside', async () => {
  const { there, text } = backend('black tea\n\nmilk');
  write('green tea\n\nmilk');
  await saveWords({ ...text, setAside: async () => endWords(place.at) });
  expect([there.saves, wordsAt(place.at)]).toEqual([0, undefined]);
});
