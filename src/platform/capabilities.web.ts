import type { Capabilities } from './capabilities';

export const { hasWebRtc, hasSkia, hasWidgets } = {
  hasWebRtc: () => typeof RTCPeerConnection === 'function',
  // The canvas would have to be fetched first, all 8 MB of it.
  hasSkia: () => false,
  hasWidgets: () => false,
} satisfies Capabilities;
