import { ConvexReactClient } from 'convex/react';

/** A call that the backend refuses is told to the person, and is no fault for React Native to raise an alarm about. */
const warn = (...words: unknown[]) => console.warn(...words);
const logger = { logVerbose: () => {}, log: () => {}, warn, error: warn };

/** The app makes one. Its warning about unsaved changes needs a browser window, which a phone doesn't have. */
export const createConvexClient = (url: string) =>
  new ConvexReactClient(url, { unsavedChangesWarning: false, logger });
