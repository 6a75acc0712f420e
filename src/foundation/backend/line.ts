import type { ConvexReactClient } from 'convex/react';
import { getFunctionName, type FunctionReference } from 'convex/server';

import { network } from '@/platform/network';

import { waitFor } from '../calling-off';
import { isCutOff } from './errors';
import { heldAnswer } from './held-answer';
import { stillHolds, type Read } from './read';
import { askFor, type Outcome, type Receipt } from './receipt';
import { CERTAIN, FINAL, query, UNREPEATED } from './reference';

/**
 * The line to the backend. A call holds for the line on which it is made: without one it fails after a moment, and one that
 * loses it on the way is sent over no later one. What should outlast the line is kept as data, and `untilDone` sends that.
 */

/** An app that was just opened needs a moment to connect. */
const CONNECTS_MS = 3000;
/** A line that looks whole and doesn't answer for so long has stalled. A slow one answers sooner. */
const SILENT_FOR_MS = 6000;
/** The client may repeat a call for so long, which the backend runs once. Later nobody thinks of it any more. */
const REPEATS_MS = 5000;
/** So long anybody waits for an answer, which may be long itself and the line slow. */
const ANSWERS_MS = 15_000;
const LOOKS_EVERY_MS = 100;

/** There is no line, or there was none any more. */
export class LostLine extends Error {
  override name = 'LostLine';

  /** `receipt`: of the call that may have arrived. */
  constructor(
    readonly isSent: boolean,
    readonly receipt?: Receipt,
  ) {
    super(isSent ? 'The connection dropped. Check whether that went through.' : 'Offline');
  }
}

type Client = Pick<ConvexReactClient, 'connectionState'>;
type Followed = Client & Pick<ConvexReactClient, 'subscribeToConnectionState'>;
type Asked = Followed & Pick<ConvexReactClient, 'query'>;

/** A closed client has no state to give, and its person has left. */
export function connectionOf(client: Client): 'there' | 'lost' | 'closed' {
  try {
    return client.connectionState().isWebSocketConnected && !network.isGone() ? 'there' : 'lost';
  } catch {
    return 'closed';
  }
}

let signedIn: Client | undefined;

/** Of whoever is signed in. */
export const isLineLost = (): boolean => signedIn !== undefined && connectionOf(signedIn) === 'lost';

/** Calls `changed` whenever `connectionOf` may give another answer, until the returned function is called. */
export function followConnection(client: Pick<ConvexReactClient, 'subscribeToConnectionState'>, changed: () => void): () => void {
  const stops = [client.subscribeToConnectionState(changed), network.follow(changed)];
  return () => stops.forEach((stop) => stop());
}

const connected = (client: Followed) =>
  new Promise<void>((resolve) => {
    const look = () => {
      if (connectionOf(client) !== 'there') return;
      stop();
      resolve();
    };
    const stop = followConnection(client, look);
    look();
  });

/** By client, which of its connections has brought an answer, and when the last one came. */
const proven = new WeakMap<object, { connection: number; at: number }>();

/** Whether there is a line, and all that the client holds came over it. */
export function isUpToDate(client: Client): boolean {
  const connection = connectionOf(client);
  if (connection !== 'there') return connection === 'closed';
  const { connectionCount = 1 } = client.connectionState();
  return (proven.get(client)?.connection ?? 1) === connectionCount;
}

/** Longer than a press waits, so that on a slow line the answer to one try is there for the next. */
const JUST_MS = SILENT_FOR_MS + 1000;

/** How long ago something has gone there and back. */
const silence = (client: Client) => (isUpToDate(client) ? Math.abs(Date.now() - (proven.get(client)?.at ?? Date.now())) : Infinity);

/** Whether what the client holds is as others have left it: a line that has gone without a word would have kept that from it. */
export const hasJustCarried = (client: Client): boolean => silence(client) < JUST_MS;

const anyAnswer = query<{ asked: number }>('features:get');
let asked = 0;

/** Settles once something has gone there and back just now. A socket can look whole for a minute after the line has gone. */
export async function carries(client: Asked): Promise<void> {
  for (;;) {
    await connected(client);
    const { connectionCount } = client.connectionState();
    // No screen follows it with these arguments, so the client must ask. A refusal is an answer, too.
    await client.query(anyAnswer, { asked: (asked += 1) }).catch(() => {});
    if (connectionOf(client) !== 'there' || client.connectionState().connectionCount !== connectionCount) continue;
    proven.set(client, { connection: connectionCount, at: Date.now() });
    return;
  }
}

const asksAhead = new WeakSet<object>();

/** For somebody who is about to send something: the line is asked now, and they needn't wait for that later. */
export function askAhead(client: Asked): void {
  if (asksAhead.has(client) || silence(client) < JUST_MS / 2) return;
  asksAhead.add(client);
  void carries(client).finally(() => asksAhead.delete(client));
}

/** Waits for a line, however long, and until all that the client holds is as the backend has it now. */
export const upToDate = async (client: Asked): Promise<void> => {
  if (!isUpToDate(client)) await carries(client);
};

/** What a mutation may be given beside the client's own options. */
export interface Noted {
  /** Called as it leaves. From then on it may have arrived. */
  leaves?: (receipt: Receipt) => void;
}

/** Has the client's calls hold for the line on which they are made. */
export function holdToLine<C extends ConvexReactClient>(client: C): C {
  type Call = (reference: FunctionReference<'mutation' | 'action'>, args?: object, options?: Noted) => Promise<unknown>;
  const held = (call: Call): Call => (reference, args, options) => {
    const name = getFunctionName(reference);
    const begin = (sent = args, repeatsMs = UNREPEATED.has(name) ? 0 : REPEATS_MS) =>
      untilLost(client, () => call.call(client, reference, sent, options), repeatsMs, options?.leaves);
    const beginFinal = () => {
      const { read, ...sent }: { read?: Read } = args ?? {};
      // By then the client holds what others have changed. After a gap in the line it might not.
      return soonCarries(client).then(() => (read ? stillHolds(read).then(() => begin(sent, 0)) : begin()));
    };
    const going = FINAL.has(name) ? beginFinal() : onLine(client, begin);
    return CERTAIN.has(name) ? going.catch((error: unknown) => lostAnswer(client, error)) : going;
  };
  type Ask = (reference: FunctionReference<'query'>, args: Record<string, unknown>) => Promise<unknown>;
  const ask = client.query.bind(client) as Ask;
  const query: Ask = (reference, args) => {
    const answer = () => ask(reference, args);
    if (reference === anyAnswer) return answer();
    // What a screen follows the client tells from memory, and a line that has gone without a word keeps that old.
    const isFollowed = heldAnswer(client, reference, args) !== undefined;
    return soon((isFollowed ? carries(client) : upToDate(client)).then(answer), ANSWERS_MS);
  };
  Object.assign(client, { query, mutation: held(client.mutation as Call), action: held(client.action as Call) });
  proven.set(client, { connection: 0, at: 0 });
  signedIn = client;
  // Asked ahead, so that no press waits for it.
  followConnection(client, () => {
    if (connectionOf(client) === 'there') void upToDate(client);
  });
  return client;
}

/** Acts at once where there is a line, and not at all where there is none after a moment. */
export const onLine = <Result>(client: Asked, act: () => Promise<Result>): Promise<Result> =>
  isUpToDate(client) ? act() : soonCarries(client).then(act);

/** Something goes there and back while the person waits for what they have pressed, or there is no line. */
export const soonCarries = (client: Asked): Promise<void> =>
  soon(carries(client), connectionOf(client) === 'there' ? SILENT_FOR_MS : CONNECTS_MS);

/** Waits only as long as a person who has pressed something. Timers rest while the phone sleeps, so the clock has the last word. */
export async function soon<T>(work: Promise<T>, ms = CONNECTS_MS): Promise<T> {
  const began = Date.now();
  const limit = { ms, error: () => new LostLine(false) };
  const result = await waitFor(work, undefined, limit);
  if (Math.abs(Date.now() - began) > 2 * ms) throw limit.error();
  return result;
}

/** What became of a call that has left: its answer, or null when it never ran and never will. Waits for a line, however long. */
export async function becameOf(client: ConvexReactClient, receipt: Receipt): Promise<Outcome> {
  for (;;) {
    await upToDate(client);
    // Its person has left.
    if (connectionOf(client) === 'closed') return new Promise(() => {});
    try {
      return await askFor(client, receipt);
    } catch (error) {
      console.warn("Couldn't learn what became of a call.", error);
      await aMoment();
    }
  }
}

async function lostAnswer(client: ConvexReactClient, error: unknown): Promise<unknown> {
  if (!(error instanceof LostLine) || !error.receipt) throw error;
  const outcome = await becameOf(client, error.receipt);
  if (!outcome) throw new LostLine(false);
  return outcome.answer;
}

function untilLost<Result>(client: Followed, call: () => Promise<Result>, repeatsMs: number, leaves?: Noted['leaves']): Promise<Result> {
  const began = Date.now();
  const { result, receipt, takeBack } = withTakeBack(client, call);
  if (receipt) leaves?.(receipt);
  let timer: ReturnType<typeof setTimeout> | undefined;
  const look = () => {
    clearTimeout(timer);
    if (connectionOf(client) !== 'lost') return;
    if (Math.abs(Date.now() - began) >= repeatsMs) takeBack();
    // Often, as timers rest while the phone sleeps, and the client connects within moments of its waking.
    else timer = setTimeout(look, LOOKS_EVERY_MS);
  };
  const stop = followConnection(client, look);
  return result
    .catch((error: unknown) => {
      throw isCutOff(error) ? new LostLine(true, receipt) : error;
    })
    .finally(() => {
      stop();
      clearTimeout(timer);
    });
}

/** What the client still wants to hear of, and how it hears. Its types hide this: `line.test.ts` fails when an update moves it. */
interface Hidden {
  sync?: {
    sessionId?: string;
    requestManager?: { inflightRequests?: Map<number, unknown> };
    webSocketManager?: { onMessage?(answer: object): unknown };
    remoteQuerySet?: { remoteQueryResults?(): ReadonlyMap<unknown, unknown> };
  };
}

/** Runs what calls the backend at once. `takeBack` has the client drop it and whatever it shows. */
function withTakeBack<Result>(client: object, call: () => Promise<Result>) {
  const { sync } = client as Hidden;
  const open = () => [...(sync?.requestManager?.inflightRequests?.keys() ?? [])];
  const others = new Set(open());
  const answers = sync?.remoteQuerySet;
  const result = call();
  const mine = open().filter((id) => !others.has(id));
  const receipt: Receipt | undefined = sync?.sessionId && mine[0] !== undefined ? { session: sync.sessionId, number: mine[0] } : undefined;
  const takeBack = () => {
    if (!sync) return;
    // A connection that was opened and lost again has brought no answers yet. The client would forget those that it shows.
    const { remoteQuerySet } = sync;
    if (remoteQuerySet?.remoteQueryResults?.().size === 0) sync.remoteQuerySet = answers;
    for (const requestId of open().filter((id) => mine.includes(id))) {
      const refusal = { type: 'MutationResponse', requestId, success: false, result: 'Connection lost', logLines: [] };
      sync.webSocketManager?.onMessage?.(refusal);
    }
    sync.remoteQuerySet = remoteQuerySet;
  };
  return { result, receipt, takeBack };
}

interface Work<Result> {
  call: () => Promise<Result>;
  /** What is true by now: gives a result when there is nothing left to send, or throws what the person should hear. */
  look: () => Promise<Result | undefined>;
  /** An earlier run of the app has begun it. */
  isLeft?: boolean;
}

/** Does what may outlast the line. Before each call that comes later than it was wanted it looks what is true by then. */
export async function untilDone<Result>(client: Asked, { call, look, isLeft = false }: Work<Result>): Promise<Result> {
  for (let isLate = isLeft || !isUpToDate(client); ; isLate = true) {
    try {
      if (isLate) {
        await upToDate(client);
        const found = await look();
        if (found !== undefined) return found;
      }
      return await call();
    } catch (error) {
      await afterLoss(error);
    }
  }
}

const AGAIN_AFTER_MS = 500;
const aMoment = () => new Promise<void>((resolve) => setTimeout(resolve, AGAIN_AFTER_MS));

/** For what is tried until it is done: only a lost line lets it go on, and never at once. */
export function afterLoss(error: unknown): Promise<void> {
  if (!(error instanceof LostLine)) throw error;
  return aMoment();
}

/** A connection that is only made anew is there again sooner than this. */
const LOST_FOR_MS = 1000;

/** Calls `waits` once it is plain that the work waits for a line. */
export function tellWaits<Result>(client: Client, work: Promise<Result>, waits: () => void): Promise<Result> {
  const began = Date.now();
  const timer = setInterval(() => {
    if (Date.now() - began < (connectionOf(client) === 'lost' ? LOST_FOR_MS : SILENT_FOR_MS)) return;
    clearInterval(timer);
    waits();
  }, LOOKS_EVERY_MS);
  return work.finally(() => clearInterval(timer));
}
