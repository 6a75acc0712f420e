/*
 * Checks how a live reply looks when its stream is ahead of its row. Whether text reaches beyond
 * the last step decides both the status and whether that step is shown as pending.
 */
import { expect, it } from 'vitest';

import type { AssistantMessage } from './message';
import type { Phase } from './phases';
import { furthest, presentLiveReply } from './present-reply';

const live = (content: string, phases: Phase[] = [], status = 'thinking'): AssistantMessage => ({
  id: 'a',
  role: 'assistant',
  content,
  createdAt: 1,
  status,
  phases,
});
/**
 * Offset 5 is the length of "Hello": that text ends at the step, while "Hello!" with 6 characters
 * goes beyond it and makes the reply "streaming".
 */
const search: Phase = { kind: 'search', sources: 0, contentOffset: 5 };
const image: Phase = { kind: 'image', contentOffset: 5 };

// The last column is `pending` of the last phase. A picture does not become pending by itself, and
// a step without an offset never counts as passed by text.
it.each<[string, AssistantMessage, string | undefined, string, boolean | undefined]>([
  ['nothing yet', live(''), undefined, 'thinking', undefined],
  ['text', live(''), 'Hello', 'streaming', undefined],
  ['a search at the end of the text', live('Hel', [search]), 'Hello', 'searching', true],
  ['a search that text follows', live('Hel', [search]), 'Hello!', 'streaming', undefined],
  ['a picture at the end of the text', live('Hello', [image]), undefined, 'thinking', undefined],
  [
    'a search under way before it',
    live('Hello', [{ ...search, pending: true }, image]),
    undefined,
    'searching',
    undefined,
  ],
  ['a step of unknown place', live('Hello', [{ kind: 'work' }]), undefined, 'thinking', true],
])('a reply with %s', (_, message, text, status, isLastPending) => {
  const shown = presentLiveReply(message, text === undefined ? undefined : { text, status: 'streaming' });
  expect(shown.status).toBe(status);
  expect(shown.phases.at(-1)?.pending).toBe(isLastPending);
});

it('keeps what it can', () => {
  const message = live('Hello', [search], 'searching');
  // Two calls must give one pending copy, or the step would look changed each time.
  expect(presentLiveReply(message).phases[0]).toBe(presentLiveReply(message).phases[0]);
  const streaming = live('Hello there', [search], 'streaming');
  // A stream that lags behind the row does not shorten the text.
  expect(presentLiveReply(streaming, { text: 'Hello' })).toBe(streaming);
  expect(presentLiveReply(streaming, { text: 'x', status: 'error' })).toMatchObject({ status: 'error', content: '' });
  expect(furthest('ab', undefined, 'cd', 'e')).toBe('ab');
});
