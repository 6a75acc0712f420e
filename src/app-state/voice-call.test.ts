import { beforeEach, expect, it, vi } from 'vitest';

import { beginVoiceCall, clearVoiceCall, endVoiceCall, updateVoiceCall, voiceCall, voiceCallOn } from './voice-call';
import { playDemoPictures } from './voice-call-demo';
import { takeVoiceLink } from './voice-call-link';
import { callPictures, setCallPictures } from './voice-call-pictures';
import { onVoiceRequest, requestVoice, takeVoiceRequest } from './voice-call-requests';

const system = vi.hoisted(() => ({ handsOver: false }));
vi.mock('@/platform/korvu-voice', () => ({ takeVoiceLinkOnce: () => system.handsOver }));

beforeEach(() => {
  clearVoiceCall();
  takeVoiceRequest();
});

it('keeps its record until something has really changed', () => {
  beginVoiceCall('thread', { expanded: false });
  const before = voiceCall()!;
  updateVoiceCall({ phase: 'connecting', muted: false });
  expect(voiceCall()).toBe(before);
  updateVoiceCall({ phase: 'live', muted: false });
  expect(voiceCall()).toEqual({ ...before, phase: 'live' });
  beginVoiceCall(null);
  expect(voiceCall()!.id).toBe(before.id + 1);
});

it.each([
  ['You have used up your voice time.', true],
  [null, false],
])('ends with the notice %s: on the whole screen %s', (notice, expanded) => {
  beginVoiceCall(null, { expanded: false });
  endVoiceCall(notice, true);
  expect(voiceCall()).toMatchObject({ phase: 'ended', expanded });
  expect(voiceCallOn()).toBe(false);
});

it('shows the demo pictures one after the other, and replaces the list only for news', () => {
  const steps: (() => void)[] = [];
  playDemoPictures('play', (_, step) => steps.push(step));
  const shown = steps.map((step) => {
    step();
    return callPictures().map(({ state }) => state);
  });
  const [painting, ready] = ['painting', 'ready'];
  expect(shown).toEqual([
    [painting],
    [ready],
    [ready, painting],
    [ready, ready],
    [ready, ready, painting],
    [ready, ready, ready],
  ]);

  const before = callPictures();
  setCallPictures(before.map((picture) => ({ ...picture, prompt: 'reworded' })));
  expect(callPictures()).toBe(before);
  beginVoiceCall(null);
  expect(callPictures()).toEqual([]);
});

it('drops a request that nobody took within a minute', () => {
  vi.useFakeTimers();
  const heard = vi.fn();
  const stop = onVoiceRequest(heard);
  const request = { kind: 'call', threadId: null } as const;
  requestVoice(request);
  vi.advanceTimersByTime(60_000);
  expect([takeVoiceRequest(), takeVoiceRequest()]).toEqual([request, null]);
  requestVoice(request);
  vi.advanceTimersByTime(61_000);
  expect(takeVoiceRequest()).toBeNull();
  stop();
  requestVoice(request);
  expect(heard).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});

it.each<[path: string, from: 'launch' | 'tapped launch' | 'running app', threadId: string | null | undefined]>([
  ['KORVU://VOICE?thread=a%20b', 'running app', 'a b'],
  ['korvu:///voice/?thread=x&thread=a+%2B&broken=%E0#top', 'running app', 'a +'],
  ['/voice?thread=', 'tapped launch', null],
  ['/voice?thread=a', 'launch', undefined],
  ['/voice-demo?thread=a', 'running app', undefined],
  ['/voice?return=1&thread=a', 'running app', undefined],
])('takes the voice link %s of a %s', (path, from, threadId) => {
  system.handsOver = from === 'tapped launch';
  expect(takeVoiceLink(path, from !== 'running app')).toBeNull();
  expect(takeVoiceRequest()).toEqual(threadId === undefined ? null : { kind: 'call', threadId, byLink: true });
});

it('brings a running call forward, and leaves other links alone', () => {
  beginVoiceCall('thread', { expanded: false });
  takeVoiceLink('/voice?return=1', false);
  expect(voiceCall()!.expanded).toBe(true);
  updateVoiceCall({ phase: 'ended', expanded: false });
  takeVoiceLink('/voice?return=1', false);
  expect(voiceCall()!.expanded).toBe(false);
  for (const path of ['/voices', '/settings/voice', 'https://korvu.example/voice', '/redeem/voice'])
    expect(takeVoiceLink(path, false)).toBe(path);
});
