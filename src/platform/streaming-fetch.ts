import { fetch as streamed } from 'expo/fetch';

/** A `fetch` whose answer can be read piece by piece, and left when enough has come. React Native's own can't be. */
export const streamingFetch = streamed as unknown as typeof fetch;
