import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { forgetSavedCache, takeSavedRows } from '@/blocks/saved-blocks/kept-cache';
import { deleteEveryKeptFile } from '@/foundation/kept-files';
import { forgetKeptValues, keepValue, keptValue } from '@/foundation/kept-values';
import { forgetCachedPictures } from '@/media/picture-cache';

import { forgetNewlyLocked } from './forget-plain-copies';
import { forgetKeptTranscripts, hasKeptTranscript, keepTranscript } from './kept-transcripts';

vi.mock('@clerk/expo', () => ({}));
vi.mock('@/media/picture-cache', () => ({ forgetCachedPictures: vi.fn() }));

const listed = (...locked: string[]) =>
  ['a', 'b'].map((id) => ({ id, title: '', createdAt: 1, updatedAt: 1, locked: locked.includes(id) }));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  forgetKeptTranscripts();
  forgetSavedCache();
  forgetKeptValues();
  deleteEveryKeptFile();
  vi.useRealTimers();
});

it('deletes what the phone keeps of a thread that another phone has locked, once', async () => {
  keepValue('threads', 'ana', listed());
  for (const id of ['a', 'b']) {
    keepTranscript('ana', id, [{ id: 'm', role: 'user', content: 'Hi', createdAt: 1 }]);
    takeSavedRows('ana', id, [{ messageId: id, block: 0, control: 'c', value: 1 }]);
  }
  await vi.advanceTimersByTimeAsync(2000);
  // The app ends, and starts with the copies that it left.
  forgetSavedCache();

  keepValue('threads', 'ana', listed('a'));
  forgetNewlyLocked('ana', undefined, listed('a'));
  expect(['a', 'b'].map((id) => hasKeptTranscript('ana', id))).toEqual([false, true]);
  expect(keptValue('ui-states', 'ana')).toEqual([['b', [expect.objectContaining({ messageId: 'b' })]]]);
  forgetNewlyLocked('ana', listed('a'), listed('a'));
  expect(forgetCachedPictures).toHaveBeenCalledTimes(1);
  forgetNewlyLocked('ana', listed('a'), listed('a', 'b'));
  expect(hasKeptTranscript('ana', 'b')).toBe(false);
});
