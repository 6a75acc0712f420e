import { afterEach, expect, it, vi } from 'vitest';

import { endWords, wordsAt, writeWords } from './begun-words';
import { saveWords } from './self-saving';

const place = { at: 'preferences' };
const cut = new Error('cut');
vi.mock('@/foundation/backend/errors', () => ({ isCutOff: (error: unknown) => error === cut }));
afterEach(() => endWords(place.at));

/** What is stored, and what happens to each save in turn. */
function backend(stored: string, ...fates: ((text: string) => void)[]) {
  const there = { stored, saves: 0 };
  const versions: string[] = [];
  const save = async (text: string) => {
    there.saves += 1;
    const fate = fates.shift();
    if (fate) return fate(text);
    there.stored = text;
  };
  const look = async () => there.stored;
  const setAside = async (text: string) => versions.push(text);
  return { there, versions, saving: () => saveWords({ place, look, save }), savingAlone: () => saveWords({ place, look, save, setAside }) };
}

it('saves what was typed, and what is typed on meanwhile', async () => {
  const { there, saving } = backend('old', (text) => {
    there.stored = text;
    writeWords(place, { text: 'new words' });
  });
  writeWords(place, { text: 'new', over: 'old' });
  await Promise.all([saving(), saving()]);
  expect(there).toEqual({ stored: 'new words', saves: 2 });
  expect(wordsAt(place.at)).toBeUndefined();
});

it('keeps both texts when another device has written, even while the line was gone', async () => {
  const { there, saving } = backend('old', () => {
    there.stored = 'theirs';
    throw cut;
  });
  writeWords(place, { text: 'mine', over: 'old' });
  await saving();
  expect(there.stored).toBe('theirs\nmine');
});

it('has the other text set aside where there is a place for it', async () => {
  const { there, versions, savingAlone } = backend('theirs');
  writeWords(place, { text: 'mine', over: 'old' });
  await savingAlone();
  expect([there.stored, versions]).toEqual(['mine', ['theirs']]);
});

it('knows its own text that has arrived unseen', async () => {
  const { there, saving } = backend('old', (text) => {
    there.stored = text;
    writeWords(place, { text: 'mine, longer' });
    throw cut;
  });
  writeWords(place, { text: 'mine', over: 'old' });
  await saving();
  expect(there.stored).toBe('mine, longer');
});

it('keeps what is refused, for the next try', async () => {
  const refused = new Error('Too long.');
  const { saving } = backend('old', () => {
    throw refused;
  });
  writeWords(place, { text: 'mine', over: 'old' });
  await expect(saving()).rejects.toBe(refused);
  expect(wordsAt(place.at)?.text).toBe('mine');
  await saving();
  expect(wordsAt(place.at)).toBeUndefined();
});
