/*
 * Checks that useOpenedFile drops what is open when its own thread is shut, and keeps it when
 * another one is.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';

import { tellShut } from '@/app-state/closing-with-lock';

import { useOpenedFile } from './opened-file';

it('closes a file once its thread is locked, which need not be the one on screen', () => {
  const { result } = renderHook(() => useOpenedFile('diary'));
  act(() => result.current.open({ kind: 'document', id: 'd' }));
  // Another thread goes first, to prove that ids are compared.
  act(() => tellShut('other'));
  expect(result.current.opened).not.toBeNull();
  act(() => tellShut('diary'));
  expect(result.current.opened).toBeNull();
});
