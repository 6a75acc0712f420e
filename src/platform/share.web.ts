import type { ShareSheet } from './share';

/** Many browsers on computers have no share sheet. */
export const share = (async ({ message, title }) => {
  try {
    await navigator.share({ text: message, title });
  } catch (error) {
    if (error instanceof DOMException && error.name === 'AbortError') return;
    throw error;
  }
}) satisfies ShareSheet;
