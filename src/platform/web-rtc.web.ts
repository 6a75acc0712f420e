import type { nativeWebRtc as phone } from './web-rtc';

/** A browser may refuse to play before the person has touched the page. */
function play(sound: MediaStream) {
  const player = new Audio();
  player.srcObject = sound;
  const start = () => player.play();
  start().catch(() => addEventListener('pointerup', () => void start().catch(() => {}), { once: true }));
}

export const nativeWebRtc = {
  createPeer() {
    const peer = new RTCPeerConnection();
    peer.addEventListener('track', ({ streams: [sound] }) => {
      if (sound) play(sound);
    });
    return peer;
  },
  getMicrophone: () => navigator.mediaDevices.getUserMedia({ audio: true, video: false }),
} satisfies typeof phone;
