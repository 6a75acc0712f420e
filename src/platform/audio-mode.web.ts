import type * as phone from './audio-mode';

/** Browsers see to it themselves. */
export const setAudioMode = (async () => {}) satisfies typeof phone.setAudioMode;
