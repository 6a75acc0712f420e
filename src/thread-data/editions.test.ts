import { expect, it } from 'vitest';

import type { ServerRow } from '@/message/server-row';

import { nextEdition, type Edition } from './editions';

const row = (streamId: string | undefined, status: string, content = '', phases: object[] = []): ServerRow => ({
  id: 'a',
  role: 'assistant',
  createdAt: 1,
  streamId,
  status,
  content,
  phases,
});

const STEP = { kind: 'search' };
const WHOLE = row('1', 'complete', 'A whole reply');

/** How many editions these states of one row show. */
function editionsOf(...states: ServerRow[]): number {
  let edition: Edition | undefined;
  return new Set(states.map((state) => (edition = nextEdition(edition, state)).name)).size;
}

it.each<[why: string, former: ServerRow, next: ServerRow, isAnew: boolean]>([
  ['it grows', row('1', 'thinking'), row('1', 'streaming', 'A'), false],
  ['it is stopped where it was read to', row('1', 'streaming', 'A whole'), row('1', 'stopped', 'A'), false],
  ['it is tried again', WHOLE, row('2', 'thinking'), true],
  ['it is tried again before it had a word', row('1', 'error', 'Busy'), row('2', 'thinking'), true],
  ['it is tried again out of sight', WHOLE, row('2', 'complete', 'A whole reply'), true],
  ['it is seen again when it has begun', WHOLE, row('2', 'streaming', 'Another'), true],
  ['it goes on', row('1', 'stopped', 'A whole'), row('2', 'thinking', 'A whole'), false],
  ['it goes on from its first step', row('1', 'stopped', '', [STEP]), row('2', 'thinking', '', [STEP]), false],
  ['another phone writes it again in a locked thread', WHOLE, row('1', 'streaming'), true],
  ['a backend forgets the stream of a finished one', row('1', 'streaming', 'A'), row(undefined, 'complete', 'A whole'), false],
])('knows a new edition of a reply: %s', (_, former, next, isAnew) => {
  expect(editionsOf(former, next)).toBe(isAnew ? 2 : 1);
});

it('lets a reply go on from the text that its error had taken the place of', () => {
  expect(editionsOf(row('1', 'streaming', 'Half of it'), row('1', 'error', 'No'), row('2', 'thinking', 'Half of it all'))).toBe(1);
});

it('gives each edition a name of its own, also where the stream stays the same', () => {
  expect(editionsOf(...[1, 2, 3].flatMap(() => [row('1', 'streaming'), WHOLE]))).toBe(3);
});
