/*
 * Sets out as a table which face the round button shows and whether it can be pressed, then checks
 * how the states of several attachments become one readiness. Each row changes a few fields of an
 * empty composer, so its name tells what matters in it.
 */
import { expect, it } from 'vitest';

import { readinessOf } from '@/attachments/draft-attachment';

import { roundFace } from './round-face';

const EMPTY = {
  hasContent: false,
  hasFiles: false,
  readiness: 'empty',
  dictation: 'idle',
  running: false,
  whileReplying: 'steer',
  sending: false,
  voice: true,
} as const;
/**
 * Readiness stays "empty" here, so words alone can be sent without attachments.
 */
const WORDS = { hasContent: true };
const FILE = { hasContent: true, hasFiles: true, readiness: 'ready' } as const;

// Dictation comes before a running reply, and a running reply offers "Stop" only while nothing is
// written. A file turns "Steer" into "Queue" even where steering is preferred. A message on its
// way disables "Steer" but not "Stop".
it.each([
  ['nothing written', {}, 'voice', true],
  ['nothing written and no calls', { voice: false }, 'send', false],
  ['words', WORDS, 'send', true],
  ['a file on its way', { ...FILE, readiness: 'busy' }, 'send', false],
  ['a file that failed', { ...FILE, readiness: 'blocked' }, 'send', false],
  ['a reply and nothing written', { running: true }, 'stop', true],
  ['a reply and words', { ...WORDS, running: true }, 'steer', true],
  ['a reply and words that shall wait', { ...WORDS, running: true, whileReplying: 'queue' }, 'queue', true],
  ['a reply and a file', { ...FILE, running: true }, 'queue', true],
  ['a dictation that opens', { ...WORDS, dictation: 'opening' }, 'done', false],
  ['a dictation', { running: true, dictation: 'recording' }, 'done', true],
  ['a dictation being written down', { dictation: 'transcribing' }, 'busy', false],
  ['words, and a message still on its way', { ...WORDS, sending: true, running: true }, 'steer', false],
  ['a message on its way and nothing written', { sending: true, running: true }, 'stop', true],
] as const)('shows what a press does: %s', (_, state, mode, enabled) => {
  expect(roundFace({ ...EMPTY, ...state })).toMatchObject({ mode, enabled });
});

it('lets attachments go only when each is ready', () => {
  // Builds attachments with nothing but a status, the one field readinessOf is given here.
  const all = (...statuses: Parameters<typeof readinessOf>[0][number]['status'][]) =>
    readinessOf(statuses.map((status) => ({ status })));
  // One file still being read holds back a ready one, and an error outweighs an upload under way.
  expect([all(), all('ready'), all('ready', 'reading'), all('uploading', 'error')]).toEqual([
    'empty',
    'ready',
    'busy',
    'blocked',
  ]);
});
