import { afterEach, expect, it } from 'vitest';

import { randomBytes } from '@/platform/random-bytes';

import { seal } from './sealed-text';
import { forgetAllKeys, holdKey, isThreadOpen } from './thread-keys';
import { shutReplacedLocks } from './unlock';

afterEach(forgetAllKeys);

it('shuts a thread once whose lock another device has replaced, and no other', () => {
  const [old, held] = [randomBytes(32), randomBytes(32)];
  for (const id of ['replaced', 'same', 'being locked']) holdKey(id, id === 'replaced' ? old : held);
  const listed = (id: string) => ({ id, locked: true, lockedTitle: seal(held, 'Harbour plans', randomBytes) });
  const isOpen = () => ['replaced', 'same', 'being locked'].map(isThreadOpen);

  const before = [listed('replaced'), listed('same')];
  const now = [listed('replaced'), listed('same'), { id: 'being locked', locked: false }];
  shutReplacedLocks(before, now);
  expect(isOpen()).toEqual([false, true, true]);
  // The title was damaged: the thread opens all the same.
  holdKey('replaced', old);
  shutReplacedLocks(now, now);
  expect(isOpen()).toEqual([true, true, true]);
});
