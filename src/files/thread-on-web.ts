import { webOrigin } from '@/foundation/build-settings';

/** The address of a thread in a browser. */
export const threadOnWeb = (threadId: string) => `${webOrigin}/thread/${encodeURIComponent(threadId)}`;
