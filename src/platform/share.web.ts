import { showAlert } from './alert';
import type { ShareSheet } from './share';

export const share = (async ({ message, title }) => {
  // Many browsers on computers have no share sheet.
  if (typeof navigator.share !== 'function') {
    await navigator.clipboard.writeText(message);
    showAlert('Copied', 'This browser has no share menu. What you wanted to share is on the clipboard.');
    return;
  }
  try {
    await navigator.share({ text: message, title });
  } catch (error) {
    if (error instanceof DOMException && error.name === 'AbortError') return;
    throw error;
  }
}) satisfies ShareSheet;
