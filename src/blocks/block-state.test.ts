import { expect, it, vi } from 'vitest';

import { dropBlockState, isBlockShown, readBlockState, subscribeBlockState, writeBlockState } from './block-state';

it('keeps what was set in blocks, and forgets the oldest ones that are not on screen', () => {
  const listener = vi.fn();
  const leave = subscribeBlockState('shown', listener);
  writeBlockState('shown', new Map([['a', ['x']]]));
  const state = readBlockState('shown');
  writeBlockState('shown', new Map([['a', ['x']]]));
  expect(readBlockState('shown')).toBe(state);
  expect(listener).toHaveBeenCalledTimes(1);

  for (let index = 0; index < 121; index += 1) writeBlockState(`other ${index}`, new Map([['a', index]]));
  expect(readBlockState('other 0').size + readBlockState('other 1').size).toBe(0);
  expect(readBlockState('other 2').get('a')).toBe(2);
  expect(readBlockState('shown')).toBe(state);

  dropBlockState('shown', ['b']);
  expect(listener).toHaveBeenCalledTimes(1);
  dropBlockState('shown', ['a']);
  expect(listener).toHaveBeenCalledTimes(2);
  leave();
  expect(isBlockShown('shown')).toBe(false);
});
