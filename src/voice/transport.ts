import { describeConvexError } from '@/foundation/backend/errors';
import { LostLine } from '@/foundation/backend/line';
import type { WebRtc } from '@/platform/web-rtc';

import { parseLiveEvent, type LiveEvent } from './live-event';
import { captionClock } from './signals';

export const LIVE_EVENTS_CHANNEL = 'oai-events';

export const MICROPHONE_BLOCKED = "Korvu can't use your microphone. Allow it in your settings and try again.";
const DROPPED = 'The call dropped. Check your connection and try again.';
const NOT_STARTED = "Couldn't start the call. Try again in a moment.";

type Phase = 'connecting' | 'live' | 'ended';

export type CallEnd =
  | { kind: 'hung_up' }
  /** With a sentence for the person. */
  | { kind: 'failed'; message: string }
  /** By the voice service. */
  | { kind: 'closed'; reason: unknown };

interface Callbacks {
  onLive: () => void;
  /** `at` is a time of the caption clock. */
  onEvent: (event: LiveEvent, at: number) => void;
  /** Once, and nothing is heard after it. */
  onEnd: (end: CallEnd) => void;
}

/** Takes the phone's offer to the other side and brings the answer. */
type Exchange = (offer: string) => Promise<{ sdp: string }>;

interface VoiceTransport {
  setMuted(muted: boolean): void;
  hangUp(): void;
  /** How loud both sides are now, from 0 to 1. */
  levels(): Promise<{ input: number; output: number }>;
}

/** One line to the voice service: sound both ways, and events. It may be hung up at any moment, even before it stands. */
export function openVoiceCall(webRtc: WebRtc, exchange: Exchange, callbacks: Callbacks): VoiceTransport {
  let phase: Phase = 'connecting';
  let muted = false;
  let microphone: MediaStream | null = null;
  let peer: RTCPeerConnection | null = null;
  let channel: RTCDataChannel | null = null;

  const isOver = () => phase === 'ended';

  function send(event: { type: string; event_id?: string }) {
    if (channel?.readyState !== 'open') return;
    try {
      channel.send(JSON.stringify(event));
    } catch {
      // The line is about to close.
    }
  }

  function tearDown() {
    for (const track of microphone?.getTracks() ?? []) track.stop();
    for (const line of [channel, peer]) {
      try {
        line?.close();
      } catch {
        // It has never stood.
      }
    }
    microphone = peer = channel = null;
  }

  function end(result: CallEnd) {
    if (isOver()) return;
    if (result.kind === 'hung_up') send({ type: 'session.close', event_id: 'hang_up' });
    phase = 'ended';
    tearDown();
    callbacks.onEnd(result);
  }

  const fail = (message: string) => end({ kind: 'failed', message });

  function hear({ data }: MessageEvent<unknown>) {
    const event = isOver() ? null : parseLiveEvent(data);
    if (!event) return;
    callbacks.onEvent(event, captionClock());
    if (event.type === 'session.closed') end({ kind: 'closed', reason: event.reason });
  }

  async function openMicrophone(): Promise<MediaStream | null> {
    let sound: MediaStream;
    try {
      sound = await webRtc.getMicrophone();
    } catch {
      fail(MICROPHONE_BLOCKED);
      return null;
    }
    microphone = sound;
    // Hung up while the person was being asked: the microphone is let go of at once.
    if (isOver()) tearDown();
    for (const track of sound.getAudioTracks()) track.enabled = !muted;
    return microphone;
  }

  /** A headset that is taken off ends its sound: the call goes on with the microphone that is there now. */
  async function changeMicrophone(sender: RTCRtpSender) {
    const track = (await openMicrophone())?.getAudioTracks()[0];
    if (!track) return;
    followEnd(track, sender);
    await sender.replaceTrack(track);
  }

  const followEnd = (track: MediaStreamTrack, sender: RTCRtpSender) =>
    track.addEventListener('ended', () => void changeMicrophone(sender).catch(() => fail(DROPPED)));

  function createLine(sound: MediaStream): RTCPeerConnection {
    const line = webRtc.createPeer();
    peer = line;
    for (const track of sound.getAudioTracks()) followEnd(track, line.addTrack(track, sound));
    line.addEventListener('connectionstatechange', () => {
      if (line.connectionState === 'failed') fail(DROPPED);
      if (line.connectionState !== 'connected' || phase !== 'connecting') return;
      phase = 'live';
      callbacks.onLive();
    });
    channel = line.createDataChannel(LIVE_EVENTS_CHANNEL);
    channel.addEventListener('message', hear);
    return line;
  }

  async function setUp() {
    const sound = await openMicrophone();
    if (!sound) return;
    const line = createLine(sound);
    const offer = await line.createOffer();
    if (isOver()) return;
    await line.setLocalDescription(offer);
    if (!offer.sdp) return fail(NOT_STARTED);
    if (isOver()) return;
    const answer = await exchange(offer.sdp).catch((error: unknown) => fail(sentenceOf(error)));
    if (answer && !isOver()) await line.setRemoteDescription({ type: 'answer', sdp: answer.sdp });
  }

  setUp().catch(() => fail(NOT_STARTED));

  return {
    setMuted(next) {
      muted = next;
      for (const track of microphone?.getAudioTracks() ?? []) track.enabled = !next;
      send({ type: next ? 'session.input_audio.mute' : 'session.input_audio.unmute' });
    },
    hangUp: () => end({ kind: 'hung_up' }),
    levels: () => levelsOf(peer),
  };
}

/** The backend writes some failures for the person. */
function sentenceOf(error: unknown): string {
  if (error instanceof LostLine) return error.isSent ? DROPPED : describeConvexError(error);
  const data = error instanceof Error && 'data' in error ? error.data : undefined;
  return typeof data === 'string' && data.trim() ? data : NOT_STARTED;
}

async function levelsOf(peer: RTCPeerConnection | null) {
  const levels = { input: 0, output: 0 };
  try {
    (await peer?.getStats())?.forEach(({ type, kind, audioLevel }: { type: string; kind?: string; audioLevel?: unknown }) => {
      if (typeof audioLevel !== 'number') return;
      if (type === 'media-source') levels.input = Math.max(levels.input, audioLevel);
      else if (type === 'inbound-rtp' && kind === 'audio') levels.output = Math.max(levels.output, audioLevel);
    });
  } catch {
    // What has been read so far counts.
  }
  return levels;
}
