/*
 * Follows three drafts through one place to show the order in which the composer takes them: first
 * messages need room or a request, other words do not.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';

import { draftPlace, giveBack, openReturned, useReturnedDrafts, type ReturnedDraft } from './returned-drafts';

it('takes up what fails while the first words of another chat still wait for room', () => {
  const place = draftPlace({ threadId: null });
  const back = (text: string, first?: string) => act(() => giveBack(place, { text, files: [], first }));
  const taken: string[] = [];
  back('one', 'one');
  back('two', 'two');
  renderHook(() =>
    useReturnedDrafts({
      place,
      take: ({ text }: ReturnedDraft) => void taken.push(text),
      isFree: () => taken.length === 0,
      setAside: () => {},
    }),
  );
  expect(taken).toEqual(['one']);
  // Something was already due, so it is the change of isJoining that runs the effect again.
  back('refused');
  expect(taken).toEqual(['one', 'refused']);
  // The field is not free, so setAside is called before "two" is taken.
  act(() => openReturned('two'));
  expect(taken).toEqual(['one', 'refused', 'two']);
});
