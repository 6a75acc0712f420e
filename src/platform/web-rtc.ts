/** What a voice call needs of the phone. */
export interface WebRtc {
  /** Its remote sound is played by itself. */
  createPeer(): RTCPeerConnection;
  /** Asks the person when nobody has yet. */
  getMicrophone(): Promise<MediaStream>;
}

/** Throws in a build without its native part, in which `hasWebRtc` says no. Only a call needs it. */
const load = () => require('react-native-webrtc') as typeof import('react-native-webrtc');

/** Its classes do what a browser's do, and their types are their own. */
export const nativeWebRtc: WebRtc = {
  createPeer: () => new (load().RTCPeerConnection)({}) as unknown as RTCPeerConnection,
  async getMicrophone() {
    const sound = await load().mediaDevices.getUserMedia({ audio: true, video: false });
    // Stopped in its own way the track would only be silent, and the phone would keep it.
    for (const track of sound.getTracks()) track.stop = () => sound.release();
    return sound as unknown as MediaStream;
  },
};
