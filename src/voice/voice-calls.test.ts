import { getFunctionName } from 'convex/server';
import { ConvexError } from 'convex/values';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { voiceCall, voiceCallOn } from '@/app-state/voice-call';
import { callPictures, setCallPictures } from '@/app-state/voice-call-pictures';
import { LostLine } from '@/foundation/backend/line';
import { locksUnderWay, whileLocking } from '@/locked/locks-under-way';

import { closeVoiceCall, dropVoiceCall, hangUpVoiceCall, setVoiceMuted, startVoiceCall } from './voice-calls';

const phone = vi.hoisted(() => ({
  hasWebRtc: true,
  locked: false,
  isOnline: true,
  getMicrophone: async (): Promise<unknown> => undefined,
  peer: undefined as unknown,
  /** Another tab has a call. */
  isTaken: false,
  whileClaiming: () => {},
}));
vi.mock('@/platform/claims', () => ({
  async claimNow() {
    phone.whileClaiming();
    return phone.isTaken ? null : (phone.isTaken = true) && (() => (phone.isTaken = false));
  },
}));
vi.mock('@clerk/expo', () => ({ getClerkInstance: () => undefined }));
vi.mock('@/platform/capabilities', () => ({ hasWebRtc: () => phone.hasWebRtc, hasWidgets: () => false, hasSkia: () => false }));
vi.mock('@/platform/web-rtc', () => ({
  nativeWebRtc: { createPeer: () => phone.peer, getMicrophone: () => phone.getMicrophone() },
}));
vi.mock('@/thread-data/kept-threads', () => ({ checkThreads: (list: unknown) => list }));
vi.mock('@/thread-data/locks', () => ({ hasLock: Boolean, lockOf: () => phone.locked }));
vi.mock('@/thread-data/plain-calls', () => ({
  LockedThreadError: class extends Error {},
  plainAction: (client: Client, _: unknown, reference: unknown, args: unknown) => client.action(reference, args),
}));
vi.mock('@/thread-data/send-options', () => ({ withSendOptions: (_: object, call: (options: object) => unknown) => call({}) }));
vi.mock('./show-thread-under-call', () => ({ notePlaceOfCall: () => () => {} }));

type Client = ReturnType<typeof createBackend>['client'];

function promised<T>() {
  let [resolve, reject]: [(value: T) => void, (error: unknown) => void] = [() => {}, () => {}];
  const promise = new Promise<T>((...ways) => ([resolve, reject] = ways));
  return { promise, resolve, reject };
}

/** Answers `voice.start` when it is let to, and tells of `voice.get` what `say` was given. */
function createBackend(sessionId: string) {
  const started = promised<object>();
  const told: string[] = [];
  const listeners = new Set<() => void>();
  /** By name, what the client holds of the queries. */
  const answers: Record<string, () => unknown> = {};
  const client = {
    connectionState: () => ({ isWebSocketConnected: phone.isOnline }),
    action: (_reference: unknown, _args: unknown) => started.promise,
    mutation: async (reference: never) => void told.push(getFunctionName(reference)),
    watchQuery: (reference: never) => ({
      localQueryResult: () => answers[getFunctionName(reference)]?.(),
      onUpdate(listener: () => void) {
        listeners.add(listener);
        return () => void listeners.delete(listener);
      },
    }),
  };
  return {
    client,
    told,
    listeners,
    answer: () => started.resolve({ sessionId, sdp: 'answer', threadId: 'thread' }),
    refuse: started.reject,
    answers,
    tell: () => [...listeners].forEach((listener) => listener()),
    say(next: object) {
      answers['voice:get'] = () => next;
      this.tell();
    },
  };
}

/** The browser's side of a call, as far as it is used. */
function createLine() {
  const createTrack = () => Object.assign(new EventTarget(), { enabled: true, stop: vi.fn() });
  const track = createTrack();
  const sender = { replaceTrack: vi.fn(async () => {}) };
  const channel = Object.assign(new EventTarget(), { readyState: 'open', send: vi.fn(), close: vi.fn() });
  const peer = Object.assign(new EventTarget(), {
    connectionState: 'new',
    addTrack: vi.fn(() => sender),
    createDataChannel: () => channel,
    createOffer: async () => ({ type: 'offer', sdp: 'offer' }),
    setLocalDescription: async () => {},
    setRemoteDescription: vi.fn(async () => {}),
    getStats: async () => new Map(),
    close: vi.fn(),
  });
  phone.peer = peer;
  const plugIn = (plugged: typeof track) =>
    (phone.getMicrophone = async () => ({ getTracks: () => [plugged], getAudioTracks: () => [plugged] }));
  plugIn(track);
  return {
    track,
    sender,
    plugInAnother() {
      const another = createTrack();
      plugIn(another);
      return another;
    },
    channel,
    peer,
    become(connectionState: string) {
      peer.connectionState = connectionState;
      peer.dispatchEvent(new Event('connectionstatechange'));
    },
    tell: (event: object) => channel.dispatchEvent(new MessageEvent('message', { data: JSON.stringify(event) })),
  };
}

const call = (backend: { client: unknown }, threadId: string | null = null) => startVoiceCall(backend.client as never, threadId);
const soon = () => vi.advanceTimersByTimeAsync(1);

async function callLive(sessionId = 'session') {
  const [backend, line] = [createBackend(sessionId), createLine()];
  call(backend);
  backend.answer();
  await soon();
  line.become('connected');
  return { backend, line };
}

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(phone, { hasWebRtc: true, locked: false, isOnline: true, isTaken: false, whileClaiming: () => {} });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => {
  dropVoiceCall();
  locksUnderWay.set(new Set());
  vi.useRealTimers();
});

it('goes from connecting to live to its end, and holds one call at a time', async () => {
  const { backend, line } = await callLive();
  expect(voiceCall()).toMatchObject({ phase: 'live', threadId: 'thread', sessionId: 'session' });
  call(createBackend('second'), 'other');
  closeVoiceCall();
  expect(voiceCall()).toMatchObject({ phase: 'live', threadId: 'thread' });
  expect(phone.isTaken).toBe(true);

  setVoiceMuted(true);
  expect(line.track.enabled).toBe(false);
  hangUpVoiceCall();
  hangUpVoiceCall();
  line.become('connected');
  expect(voiceCall()).toMatchObject({ phase: 'ended', notice: null, settled: true, muted: true });
  expect(line.track.stop).toHaveBeenCalled();
  expect(backend.told).toEqual(['voice:connected', 'voice:end']);
  expect(phone.isTaken).toBe(false);
  expect(backend.listeners.size).toBe(0);
  closeVoiceCall();
  expect(voiceCall()).toBeNull();
});

it('gives up without a connection', async () => {
  const [backend, line] = [createBackend('session'), createLine()];
  call(backend);
  backend.refuse(new LostLine(false));
  await soon();
  expect(voiceCall()).toMatchObject({ phase: 'ended', notice: expect.stringContaining('Check your connection') });
  expect(line.track.stop).toHaveBeenCalled();
});

it('begins its thread in the project that one calls from', async () => {
  const backend = createBackend('session');
  const mutation = vi.spyOn(backend.client, 'mutation');
  createLine();
  startVoiceCall(backend.client as never, null, 'garden');
  backend.answer();
  await soon();
  expect(mutation).toHaveBeenCalledWith(expect.anything(), { threadId: 'thread', folderId: 'garden' });
});

it('lets go of a microphone that comes after the end', async () => {
  const [backend, line] = [createBackend('session'), createLine()];
  const { getMicrophone } = phone;
  const asked = promised<void>();
  phone.getMicrophone = () => asked.promise.then(getMicrophone);
  call(backend);
  hangUpVoiceCall();
  asked.resolve();
  await soon();
  expect(line.track.stop).toHaveBeenCalled();
  expect(line.peer.addTrack).not.toHaveBeenCalled();
});

it('ends a session that begins after the end', async () => {
  const [backend, line] = [createBackend('session'), createLine()];
  call(backend);
  await soon();
  hangUpVoiceCall();
  backend.answer();
  await soon();
  expect(backend.told).toEqual(['voice:end']);
  expect(backend.listeners.size).toBe(0);
  expect(line.peer.setRemoteDescription).not.toHaveBeenCalled();
});

it('asks for no session, and leaves other tabs free to call, when hung up before its turn', async () => {
  const backend = createBackend('session');
  const action = vi.spyOn(backend.client, 'action');
  createLine();
  phone.whileClaiming = hangUpVoiceCall;
  call(backend);
  await soon();
  expect(action).not.toHaveBeenCalled();
  expect(phone.isTaken).toBe(false);
});

it.each<[string, () => unknown, notice: string]>([
  ['an old build', () => (phone.hasWebRtc = false), 'Voice mode needs the newest version of Korvu. Update the app and try again.'],
  ['a locked thread', () => (phone.locked = true), "A locked thread can't take voice calls."],
  ['a call in another tab', () => (phone.isTaken = true), 'A call is running in another tab.'],
  [
    'a refused microphone',
    () => (phone.getMicrophone = () => Promise.reject(new Error())),
    "Korvu can't use your microphone. Allow it in your settings and try again.",
  ],
])('says why there is no call: %s', async (_, prepare, notice) => {
  createLine();
  prepare();
  call(createBackend('session'), 'thread');
  await soon();
  expect(voiceCall()).toMatchObject({ phase: 'ended', notice, settled: true, expanded: true });
});

it.each([
  [new ConvexError('You have used up your voice time.'), 'You have used up your voice time.'],
  [new Error('Server Error'), "Couldn't start the call. Try again in a moment."],
])('says why the backend refuses: %s', async (error, notice) => {
  createLine();
  const backend = createBackend('session');
  call(backend);
  backend.refuse(error);
  await soon();
  expect(voiceCall()).toMatchObject({ phase: 'ended', notice, settled: true });
});

it('says that the line broke', async () => {
  const { line } = await callLive();
  line.become('failed');
  expect(voiceCall()!.notice).toBe('The call dropped. Check your connection and try again.');
});

it('goes on with another microphone when its own is plugged out, or says that there is none', async () => {
  const { line } = await callLive();
  setVoiceMuted(true);
  const another = line.plugInAnother();
  line.track.dispatchEvent(new Event('ended'));
  await soon();
  expect(line.sender.replaceTrack).toHaveBeenCalledWith(another);
  expect(another.enabled).toBe(false);
  setVoiceMuted(false);
  expect(another.enabled).toBe(true);

  phone.getMicrophone = () => Promise.reject(new Error());
  another.dispatchEvent(new Event('ended'));
  await soon();
  expect(voiceCall()).toMatchObject({ phase: 'ended', notice: expect.stringContaining("can't use your microphone") });
});

it('waits a while for the last words after the service has closed the call', async () => {
  const first = await callLive();
  first.line.tell({ type: 'session.closed' });
  expect(voiceCall()).toMatchObject({ phase: 'ended', notice: null, settled: false });
  await vi.advanceTimersByTimeAsync(1000);
  first.backend.say({ status: 'ended', endMessage: 'Until tomorrow.' });
  expect(voiceCall()).toMatchObject({ notice: 'Until tomorrow.', settled: true });

  const second = await callLive();
  second.line.tell({ type: 'session.closed' });
  await vi.advanceTimersByTimeAsync(4000);
  expect(voiceCall()).toMatchObject({ notice: null, settled: true });
  expect(second.backend.listeners.size).toBe(0);
});

it('keeps the last words of one call out of the next', async () => {
  const first = await callLive('first');
  first.line.tell({ type: 'session.closed' });
  await callLive('second');
  first.backend.say({ status: 'ended', endMessage: 'Until tomorrow.' });
  await vi.advanceTimersByTimeAsync(4000);
  expect(voiceCall()).toMatchObject({ phase: 'live', sessionId: 'second', notice: null });
});

it.each<[string, (backend: ReturnType<typeof createBackend>) => unknown, notice: string | null]>([
  ['locked on another device', () => (phone.locked = true), 'This thread was locked, so the call has ended.'],
  // The sheet that locks it says so.
  ['locked here', () => void whileLocking('thread', () => new Promise(() => {})), null],
  [
    'deleted',
    ({ answers }) => {
      answers['threads:listForCurrentUser'] = () => [{ id: 'another' }];
      answers['messages:listForThread'] = () => {
        throw new Error('Thread not found');
      };
    },
    'This thread was deleted, so the call has ended.',
  ],
])('ends with its thread when that is %s', async (_, shut, notice) => {
  const { backend, line } = await callLive();
  backend.answers['messages:listForThread'] = () => {
    throw new Error('A passing failure');
  };
  backend.answers['threads:listForCurrentUser'] = () => [{ id: 'thread' }];
  backend.tell();
  expect(voiceCallOn()).toBe(true);
  setCallPictures([{ key: 'a', messageId: 'm', state: 'painting' }]);
  shut(backend);
  backend.tell();
  expect(callPictures()).toEqual([]);
  expect(voiceCall()).toMatchObject({ phase: 'ended', notice, settled: true });
  expect(line.track.stop).toHaveBeenCalled();
  expect([backend.told.at(-1), backend.listeners.size]).toEqual(['voice:end', 0]);
});

it('ends with the words of the backend', async () => {
  const { backend, line } = await callLive();
  backend.say({ status: 'ended', endMessage: 'That was all for today.' });
  expect(voiceCall()).toMatchObject({ phase: 'ended', notice: 'That was all for today.', settled: true });
  expect(line.peer.close).toHaveBeenCalled();
});
