import { expect, it } from 'vitest';

import { unstored } from '@/locked/turns-under-way';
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
const STOPPED = row('1', 'stopped', 'A whole ');
/** A reply of a locked thread: sealed, and opened on this phone. */
const SEALED = { ...row(undefined, 'complete', 'klk1.x'), sealed: true };
const OPENED = row('locked:0', 'complete', 'A whole reply');

/** How many editions these states of one row show. */
function editionsOf(...states: ServerRow[]): number {
  let edition: Edition | undefined;
  return new Set(states.map((state) => (edition = nextEdition(edition, state)).name)).size;
}

it.each<[why: string, former: ServerRow, next: ServerRow, isAnew: boolean]>([
  ['it grows', row('1', 'thinking'), row('1', 'streaming', 'A'), false],
  ['it is stopped where it was read to', row('1', 'streaming', 'A whole'), row('1', 'stopped', 'A'), false],
  ['it could not be stopped', STOPPED, row('1', 'streaming', 'A'), false],
  ['it is tried again', WHOLE, row('2', 'thinking'), true],
  ['it is tried again before it had a word', row('1', 'error', 'Busy'), row('2', 'thinking'), true],
  ['it is tried again out of sight', WHOLE, row('2', 'complete', 'A whole reply'), true],
  ['it is seen again when it has begun', STOPPED, row('2', 'streaming', 'Another reply'), true],
  ['it goes on', STOPPED, row('2', 'thinking', 'A whole'), false],
  ['it has gone on out of sight', STOPPED, row('2', 'complete', 'A whole reply'), false],
  ['it goes on from its first step', row('1', 'stopped', '', [STEP]), row('2', 'thinking', '', [STEP]), false],
  ['a backend forgets the stream of a finished one', row('1', 'streaming', 'A'), row(undefined, 'complete', 'A whole'), false],
  ['its thread is opened', SEALED, OPENED, false],
  ['its thread is shut', OPENED, SEALED, false],
  ['this phone writes it again in a locked thread', OPENED, row('locked:1', 'thinking'), true],
  ['another phone writes it again in a locked thread', OPENED, row('locked:0', 'thinking'), true],
])('knows a new edition of a reply: %s', (_, former, next, isAnew) => {
  expect(editionsOf(former, next)).toBe(isAnew ? 2 : 1);
});

it.each([
  ['its error had taken the place of the text', [row('1', 'streaming', 'Half of it'), row('1', 'error', 'No'), row('2', 'thinking', 'Half of it')]],
  ['an older copy of it shows for a moment', [STOPPED, row('2', 'streaming', 'A whole re'), STOPPED, row('2', 'complete', 'Another')]],
])('knows a reply that goes on when %s', (_, states) => {
  expect(editionsOf(...states)).toBe(1);
});

it('keeps the edition of a locked reply that this phone could not store', () => {
  unstored.set('a', { finished: { text: 'A whole reply', status: 'complete' }, key: new Uint8Array() });
  expect(editionsOf(row('locked:0', 'thinking'), OPENED, row('locked:0', 'thinking'), OPENED)).toBe(1);
  unstored.clear();
});

it('gives each edition a name of its own, also where the stream stays the same', () => {
  expect(editionsOf(...[1, 2, 3].flatMap(() => [row('locked:0', 'streaming'), OPENED]))).toBe(3);
});
