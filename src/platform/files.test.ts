import { afterEach, expect, it, vi } from 'vitest';

import { cacheFiles, lastingFiles } from './files';
import { secureStore } from './secure-store';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it('removes a folder and nothing beside it', () => {
  for (const path of ['kept/a', 'kept/b', 'kept-other/a', 'kept']) cacheFiles.write(path, path);
  cacheFiles.removeFolder('kept');
  expect(['kept/a', 'kept/b', 'kept-other/a', 'kept'].map(cacheFiles.read)).toEqual([null, null, 'kept-other/a', 'kept']);
});

/** A browser whose storage has room for so many characters. As in browsers, a text may always shrink. */
function giveRoom(most: number) {
  const texts: Record<string, string> = Object.create({
    getItem: (key: string) => texts[key] ?? null,
    removeItem: (key: string) => delete texts[key],
    setItem(key: string, text: string) {
      const growth = text.length - (texts[key]?.length ?? 0);
      if (growth > 0 && Object.values(texts).join('').length + growth > most) throw new Error('full');
      texts[key] = text;
    },
  });
  vi.stubGlobal('localStorage', Object.assign(texts, { ...localStorage }));
}

const stored = () => cacheFiles.list('kept').sort();

it('lets the oldest copies make room for files and settings', () => {
  vi.useFakeTimers({ now: 1 });
  giveRoom(1000);
  for (const name of ['b', 'a', 'c']) {
    cacheFiles.writeCopy(`kept/${name}`, name.repeat(250));
    vi.advanceTimersByTime(1000);
  }
  cacheFiles.write('kept/message', 'm'.repeat(250));
  expect(stored()).toEqual(['a', 'c', 'message']);
  secureStore.set('setting', 's'.repeat(250));
  expect(stored()).toEqual(['c', 'message']);
  expect(cacheFiles.read('kept/c')).toBe('c'.repeat(250));

  cacheFiles.writeCopy('kept/d', 'd'.repeat(400));
  expect(stored()).toEqual(['d', 'message']);
  expect(secureStore.get('setting')).toHaveLength(250);
});

it('leaves half of the room to what is no copy', () => {
  vi.useFakeTimers({ now: 1 });
  for (let name = 1; name <= 6; name += 1) {
    cacheFiles.writeCopy(`kept/${name}`, 'x'.repeat(600_000));
    vi.advanceTimersByTime(1000);
  }
  expect(stored()).toEqual(['3', '4', '5', '6']);
});

it('says when there is no room, and has the new text until the page is left and the former one after that', () => {
  cacheFiles.write('kept/a', 'old');
  giveRoom(0);
  expect(() => cacheFiles.write('kept/a', 'newer')).toThrow('full');
  expect(cacheFiles.read('kept/a')).toBe('newer');
  expect(Object.values(localStorage)).toEqual(['old']);
  cacheFiles.removeFolder('kept');
  expect(cacheFiles.read('kept/a')).toBeNull();
  expect(Object.keys(localStorage)).toEqual([]);
});

it('has the browser ask before words go that are nowhere else', () => {
  const isAsked = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  giveRoom(0);
  expect(() => cacheFiles.write('kept/list', 'again')).toThrow('full');
  expect(isAsked()).toBe(false);
  expect(() => lastingFiles.write('outbox/one', 'words')).toThrow('full');
  expect(isAsked()).toBe(true);
  lastingFiles.remove('outbox/one');
  expect(isAsked()).toBe(false);
});
