import { ConvexReactClient } from 'convex/react';

import { whileHere } from '../forget-user';
import { holdToLine } from './line';

/** A call that the backend refuses is told to the person, and is no fault for React Native to raise an alarm about. */
const warn = (...words: unknown[]) => console.warn(...words);
const logger = { logVerbose: () => {}, log: () => {}, warn, error: warn };

type Call = (...args: unknown[]) => Promise<unknown>;

/** Has the client's calls answered otherwise: each as `change` makes it of the real one. */
function changeCalls(client: ConvexReactClient, change: (call: Call) => Call): void {
  const calls = { mutation: client.mutation, action: client.action, query: client.query };
  for (const [name, call] of Object.entries(calls)) Object.assign(client, { [name]: change(call.bind(client) as Call) });
}

/**
 * Each person has one. Its warning about unsaved changes needs a browser window, which a phone doesn't have. What it answers
 * after they have left reaches nobody: a failure would be told to the next person, or a message given back to them.
 */
export function createConvexClient(url: string): ConvexReactClient {
  const client = holdToLine(new ConvexReactClient(url, { unsavedChangesWarning: false, logger }));
  changeCalls(client, (call) => (...args) => whileHere(call(...args)));
  return client;
}

/** Closes the client of a person who has left, with all that it had still to send. What goes on and calls it later gets no answer. */
export function retireConvexClient(client: ConvexReactClient): void {
  changeCalls(client, () => () => new Promise(() => {}));
  void client.close();
}
