import { ConvexReactClient } from 'convex/react';

/** A call that the backend refuses is told to the person, and is no fault for React Native to raise an alarm about. */
const warn = (...words: unknown[]) => console.warn(...words);
const logger = { logVerbose: () => {}, log: () => {}, warn, error: warn };

/** The app makes one. Its warning about unsaved changes needs a browser window, which a phone doesn't have. */
export const createConvexClient = (url: string) =>
  new ConvexReactClient(url, { unsavedChangesWarning: false, logger });

/**
 * Closes the client of a person who has left, with all that it had still to send. What goes on by itself and calls it later
 * gets no answer: a failure would be told to the next person.
 */
export function retireConvexClient(client: ConvexReactClient): void {
  const never = () => new Promise<never>(() => {});
  Object.assign(client, { mutation: never, action: never, query: never });
  void client.close();
}
