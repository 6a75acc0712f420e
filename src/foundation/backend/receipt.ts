import { BaseConvexClient, type BaseConvexClientOptions } from 'convex/browser';
import type { ConvexReactClient } from 'convex/react';

/**
 * The backend keeps the answer of each mutation for two weeks, by session and number, so that one which the client repeats
 * runs once. With these two anybody can ask what became of a call, also the next run of the app.
 */
export interface Receipt {
  session: string;
  number: number;
}

/** What a call was answered. Null when it never ran. */
export type Outcome = { answer: unknown } | null;

/** Changes nothing, and gives an address. No call that is asked about gives one. */
const NOTHING = 'messages:generateAttachmentUploadUrl';
const isAddress = (answer: unknown) => typeof answer === 'string' && /^https?:/.test(answer);

/** The client's types hide this: `line.test.ts` fails when an update moves it. */
interface Hidden {
  options: BaseConvexClientOptions;
  sync: BaseConvexClient;
}

/**
 * Calls what changes nothing under the number of the other call. The backend gives the answer of whichever came first, and
 * never runs the other: a call that hasn't arrived by now never will, and may be made anew.
 */
export async function askFor(client: ConvexReactClient, { session, number }: Receipt): Promise<Outcome> {
  const { options, sync } = client as unknown as Hidden;
  const asking = new BaseConvexClient(client.url, () => {}, options);
  Object.assign(asking, { _sessionId: session, _nextRequestId: number });
  asking.setAuth(async () => sync.getCurrentAuthClaims()?.token, () => {});
  try {
    const answer: unknown = await asking.mutation(NOTHING, {});
    return isAddress(answer) ? null : { answer };
  } finally {
    void asking.close();
  }
}
