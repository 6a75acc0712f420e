import { expect, it } from 'vitest';

import { groupSummary, sessionPreview } from './buckets';
import { toSession, workWords, type CodeSession } from './code-session';
import { initialsOf } from './initials';

const session = (fields: Partial<CodeSession>): CodeSession => ({ id: 's', title: 'T', state: 'working', computer: null, ...fields });

it.each([
  [{ id: 's', state: 'paused' }, null],
  [{ id: '', state: 'asked' }, null],
  [
    { id: 's', state: 'asked', url: 'https://a.example', computer: { name: 'P', platform: 'android' }, work: { files: 2 }, steps: ['', 4] },
    { id: 's', state: 'asked', title: '', computer: null },
  ],
  [
    { id: 's', state: 'failed', title: 'T', url: 'dovracode://threads/1', computer: { name: 'P', platform: 'linux' }, steps: ['', 4, 'a'], session: 'x' },
    { id: 's', state: 'failed', title: 'T', url: 'dovracode://threads/1', computer: { name: 'P', platform: 'linux' }, steps: ['a'], thread: 'x' },
  ],
  // Who starts it agrees to what it is called.
  [
    { id: 's', state: 'asked', title: '\u202eeteled', project: '\u2067b' },
    { id: 's', state: 'asked', title: '\ufffdeteled', project: '\ufffdb', computer: null },
  ],
])('reads %j', (raw, read) => expect(toSession(raw)).toEqual(read));

it.each([
  [{ files: 3, commands: 1 }, 'Edited 3 files, ran 1 command'],
  [{ files: 0, commands: 2 }, 'Ran 2 commands'],
  [{ files: 0, commands: 0 }, undefined],
])('words the work %j', (work, words) => expect(workWords(work)).toBe(words));

it.each([
  [['finished', 'finished', undefined], '3 sessions: 2 finished', 'finished'],
  [['finished', 'finished'], '2 sessions: All finished', 'finished'],
  [['working', 'failed'], '2 sessions: 1 working, 1 failed', 'failed'],
  [['asked', 'waiting', 'failed'], '3 sessions: 2 need you', 'needs'],
  [['stopped'], '1 session: ', 'idle'],
] as const)('sums up %j', (states, words, state) => {
  const summary = groupSummary(states);
  expect(`${summary.title}: ${summary.parts.map((part) => part.words).join(', ')}`).toBe(words);
  expect(summary.state).toBe(state);
});

it.each([
  [[], null],
  [[undefined], { title: 'Code session', detail: 'Loading…' }],
  [[session({ state: 'declined', project: 'P' })], { title: 'T', detail: 'Not started · P', state: 'declined' }],
  [[session({}), session({ state: 'failed' })], { title: '2 sessions', detail: '1 failed · 1 working', state: 'failed' }],
  [[session({ state: 'stopped' }), undefined], { title: '2 sessions', detail: 'Loading…', state: 'stopped' }],
])('previews %#', (sessions, preview) => expect(sessionPreview(sessions)).toEqual(preview));

it.each([
  ['my cool app', 'MC'],
  ['x', 'X'],
  ['--', '--'],
  ['👩‍🌾🌱 2', '2'],
  ['🧑‍🚀🌱', '🧑‍🚀🌱'],
])('takes the initials of %s', (name, initials) => expect(initialsOf(name)).toBe(initials));
