import { expect, it } from 'vitest';

import { createThoughtKeeper } from './locked-thought';

const THOUGHT = { kind: 'thought', text: 'Well' };
const THINKING = { text: '', reasoning: 'Well', started: false };
const WRITING = { text: 'Yes', reasoning: 'Well', started: true };

it('keeps a thought over the end of its reply, until the reply is written again', () => {
  const thoughtOf = createThoughtKeeper();
  expect(thoughtOf(true, THINKING)).toMatchObject([{ ...THOUGHT, pending: true }]);
  thoughtOf(true, WRITING);
  expect(thoughtOf(false, undefined)).toMatchObject([THOUGHT]);
  expect(thoughtOf(true, undefined)).toBeNull();
});

it('drops a thought that came to no answer', () => {
  const thoughtOf = createThoughtKeeper();
  thoughtOf(true, THINKING);
  expect(thoughtOf(false, undefined)).toBeNull();
});
