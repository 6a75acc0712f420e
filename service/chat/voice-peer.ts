import type { RTCDataChannel, RTCPeerConnection } from 'werift';

/** Sound comes and goes in pieces of so many milliseconds, with so many samples. */
const PIECE_MS = 20;
const PIECE_SAMPLES = 960;

const LISTENS_MS = 3000;
/** A caller sends sound all the time, also while muted. One who sends nothing for so long has closed the app. */
const GONE_MS = 10_000;
/** So long it takes to say one piece of the transcript. */
const SAYS_MS = 420;

/** In pieces as the transcript comes: some end within a word. */
const LINES = [
  ['Hi! I can he', 'ar you well. ', 'What would you ', 'like to talk ', 'about?'],
  ['While we talk, ', 'I’ll paint some', 'thing for you. ', 'It takes a few ', 'seconds.'],
  ['好的，我们', '也可以说中文。', '你想聊什么？'],
  ['Tell me more ', 'about that. ', 'I have all the ', 'time in the ', 'world.'],
];

export interface VoicePeer {
  /** The answer to the caller's offer. */
  sdp: string;
  /** Sends an event of the voice service. */
  tell(event: { type: string; [field: string]: unknown }): void;
  close(): void;
}

interface Listener {
  onSaid: (words: string) => void;
  /** The caller has hung up or is gone. */
  onGone: () => void;
}

/** Answers a call for real. It listens for a while, then says a line in the caller's own voice, and so on. */
export async function answerCall(offer: string, { onSaid, onGone }: Listener): Promise<VoicePeer> {
  // Only a service that is called needs it, and it is slow to load.
  const { MediaStreamTrack, RTCPeerConnection, RTCRtpCodecParameters, RtpHeader, RtpPacket } = await import('werift');
  const opus = new RTCRtpCodecParameters({ mimeType: 'audio/opus', clockRate: 48_000, channels: 2 });
  const peer = new RTCPeerConnection({ codecs: { audio: [opus] }, iceServers: [] });
  const voice = new MediaStreamTrack({ kind: 'audio' });

  let channel: RTCDataChannel | undefined;
  let isMuted = false;
  let isOver = false;
  let heard: Buffer[] = [];
  let heardAt = performance.now();
  let sequenceNumber = 0;
  const timers = new Set<NodeJS.Timeout>();

  const tell: VoicePeer['tell'] = (event) => {
    if (channel?.readyState === 'open') channel.send(JSON.stringify(event));
  };

  function close() {
    if (isOver) return;
    isOver = true;
    for (const timer of timers) clearTimeout(timer);
    void peer.close();
    onGone();
  }

  const wait = (ms: number) =>
    new Promise<void>((resolve) => {
      const timer = setTimeout(() => {
        timers.delete(timer);
        resolve();
      }, ms);
      timers.add(timer);
    });

  async function say(line: readonly string[], begun: number) {
    const spoken = heard;
    heard = [];
    const start = performance.now();
    let played = 0;
    for (const [place, delta] of line.entries()) {
      const start_ms = Math.round(start - begun + place * SAYS_MS);
      tell({ type: 'session.output_transcript.delta', delta, start_ms, end_ms: start_ms + SAYS_MS });
      while (performance.now() - start < (place + 1) * SAYS_MS) {
        for (; played * PIECE_MS <= performance.now() - start; played += 1) {
          const payload = spoken[played % spoken.length];
          sequenceNumber = (sequenceNumber + 1) & 0xffff;
          const timestamp = Math.round((start - begun) / PIECE_MS + played) * PIECE_SAMPLES;
          if (payload) voice.writeRtp(new RtpPacket(new RtpHeader({ sequenceNumber, timestamp, payloadType: 111 }), payload));
        }
        await wait(PIECE_MS);
      }
    }
    onSaid(line.join(''));
  }

  async function talk() {
    const begun = performance.now();
    heardAt = begun;
    for (let turn = 0; ; turn += 1) {
      await wait(LISTENS_MS);
      if (performance.now() - heardAt > GONE_MS) return close();
      await say(LINES[turn % LINES.length] ?? [], begun);
    }
  }

  peer.onRemoteTransceiverAdded.subscribe((transceiver) => {
    transceiver.setDirection('sendrecv');
    void transceiver.sender.replaceTrack(voice);
    transceiver.onTrack.subscribe((track) =>
      track.onReceiveRtp.subscribe(({ payload }) => {
        heardAt = performance.now();
        // Some seconds are enough to speak with.
        if (!isMuted && heard.length < 150) heard.push(payload);
      }),
    );
  });
  peer.onDataChannel.subscribe((opened) => {
    channel = opened;
    opened.onMessage.subscribe((data) => {
      const { type } = JSON.parse(String(data)) as { type?: string };
      if (type === 'session.close') return close();
      isMuted = type === 'session.input_audio.mute';
      tell({ type: isMuted ? 'session.input_audio.muted' : 'session.input_audio.unmuted' });
    });
  });
  peer.connectionStateChange.subscribe((state) => {
    if (state === 'connected') void talk();
    else if (state === 'disconnected' || state === 'failed' || state === 'closed') close();
  });

  await peer.setRemoteDescription({ type: 'offer', sdp: offer });
  const answer = await peer.createAnswer();
  askNobodyOutside(peer);
  await peer.setLocalDescription(answer);
  return { sdp: peer.localDescription?.sdp ?? answer.sdp, tell, close };
}

/** Without a server of its own it would ask one on the internet for its address. */
function askNobodyOutside(peer: RTCPeerConnection) {
  for (const { connection } of peer.iceTransports) connection.stunServer = undefined;
}
