/** What a voice call needs of the phone. */
export interface WebRtc {
  /** Its remote sound is played by itself. */
  createPeer(): RTCPeerConnection;
  /** Asks the person when nobody has yet. */
  getMicrophone(): Promise<MediaStream>;
}

const isMissing = () => {
  throw new Error('This build can’t place calls.');
};

/** Builds for phones have no WebRTC: `hasWebRtc` says no, and nobody comes here. */
export const nativeWebRtc: WebRtc = { createPeer: isMissing, getMicrophone: async () => isMissing() };
