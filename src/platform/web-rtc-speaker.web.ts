import type { callSpeaker as phone } from './web-rtc-speaker';

/** Browsers see to it themselves. */
export const callSpeaker = { prepare: () => true, use: async () => {} } satisfies typeof phone;
