import { expect, it } from 'vitest';

import { callPictures } from '@/app-state/voice-call-pictures';
import type { FollowedSession } from '@/code/sessions/code-session';

import { parseLiveEvent } from './live-event';
import { callSessionSummary, watchCallPictures } from './watch-call';

const session = (state: string) => ({ id: state, title: 'Fix it', state, computer: null }) as FollowedSession;

it.each<[FollowedSession[], glyph: string, text: string]>([
  [[undefined], 'ellipsis', '1 session · Loading…'],
  [[null], 'ellipsis', '1 session · Unavailable'],
  [[session('declined')], 'stop.circle', '1 session · Not started'],
  [[session('working'), session('failed')], 'exclamationmark.circle.fill', '2 sessions · 1 failed · 1 working'],
])('puts %j in short', (sessions, glyph, text) => {
  expect(callSessionSummary(sessions)!.activity).toEqual({ count: sessions.length, glyph, text });
});

it.each(['{"type":"session.closed","reason":"idle"}', '{"type":"session.unheard"}', '["session.closed"]', 'null', 'no JSON', 7])(
  'takes only events that it knows: %s',
  (data) => expect(parseLiveEvent(data)?.type).toBe(String(data).includes('idle') ? 'session.closed' : undefined),
);

it('shows a finished picture whose size nobody knows', () => {
  const answer = [{ key: 'a', messageId: 'm', state: 'ready', url: 'https://a/1.png' }];
  const watch = { localQueryResult: () => answer, onUpdate: () => () => {}, journal: () => undefined };
  watchCallPictures({ watchQuery: () => watch as never }, 'session');
  expect(callPictures()).toMatchObject([{ key: 'a', state: 'ready', url: 'https://a/1.png' }]);
});
