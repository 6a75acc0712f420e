import type * as phone from './streaming-fetch';

export const streamingFetch = ((...request) => fetch(...request)) satisfies typeof phone.streamingFetch;
