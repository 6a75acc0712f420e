import type { JSONValue } from 'convex/values';
import type { WebSocket } from 'ws';

import { functionName, type Caller } from './backend';
import type { SyncServer } from './sync-server';
import { answerTo, decodeTimestamp, encodeTimestamp, encodeVersion, type Call, type ClientMessage } from './sync-wire';
import { touches, type Read, type Write } from './tables';

type LiveQuery = { path: string; args: JSONValue; reads: Read[]; answer?: string; journal: { end?: string } };

/** The client gives a connection up after 60 s of silence. */
const PING_EVERY = 20_000;

/** One socket: a client's identity, its live queries, and the version of both that it has been told. */
export class SyncConnection {
  account: string | undefined;
  private readonly queries = new Map<number, LiveQuery>();
  private readonly stale = new Set<number>();
  private told = { querySet: 0, identity: 0, ts: 0n };
  private token: string | undefined;
  private answers = new Map<number, object>();
  private inbox: { due: number; message: ClientMessage }[] = [];
  private inboxTimer: ReturnType<typeof setTimeout> | undefined;
  private flushing = false;
  private owesTransition = false;
  private expiredToken: string | undefined;
  private ended = false;
  /** What waits for the end of a stall. */
  private held: object[] | undefined;
  private readonly ping = setInterval(() => this.send({ type: 'Ping' }), PING_EVERY);

  constructor(
    private readonly server: SyncServer,
    private readonly socket: WebSocket,
    private readonly origin: string,
  ) {
    socket.on('message', (data) => this.guard(() => this.receive(JSON.parse(String(data)) as ClientMessage)));
    socket.on('error', () => this.cut());
  }

  cut(): void {
    this.end();
    this.socket.terminate();
  }

  /** The socket stands, and for so long nothing passes either way. */
  stall(ms: number): void {
    if (this.held) return;
    this.held = [];
    this.socket.pause();
    setTimeout(() => {
      const held = this.held ?? [];
      this.held = undefined;
      held.forEach((message) => this.send(message));
      this.socket.resume();
    }, ms).unref();
  }

  end(): void {
    this.ended = true;
    clearInterval(this.ping);
    clearTimeout(this.inboxTimer);
  }

  noticeWrites(writes: Write[]): void {
    for (const [id, { reads }] of this.queries) {
      if (!this.stale.has(id) && reads.some((read) => writes.some((write) => touches(write, read)))) this.stale.add(id);
    }
    if (this.stale.size > 0) this.flushSoon();
  }

  private receive(message: ClientMessage) {
    const arriving = message.type === 'Authenticate' && message.value !== undefined ? this.server.verifyToken(message.value)?.userId : this.account;
    const due = performance.now() + this.server.backend.switches.delay(arriving);
    this.inbox.push({ due: Math.max(due, this.inbox.at(-1)?.due ?? 0), message });
    this.work();
  }

  /** What this client does wrong ends its own connection and nothing else. */
  private guard(run: () => void) {
    try {
      run();
    } catch (error) {
      console.error(error);
      this.cut();
    }
  }

  /** Takes the messages in their order, each when its delay is over. */
  private work() {
    clearTimeout(this.inboxTimer);
    while (!this.ended && this.inbox[0]) {
      const { due, message } = this.inbox[0];
      const wait = due - performance.now();
      if (wait > 0) {
        this.inboxTimer = setTimeout(() => this.guard(() => this.work()), wait);
        return;
      }
      // A message that needs a good token stays until a new one has come, or goes with the connection.
      if (message.type !== 'Authenticate' && this.isExpired()) {
        const renewal = this.inbox.findIndex((later) => later.message.type === 'Authenticate');
        if (renewal < 0) return;
        this.inbox.unshift(...this.inbox.splice(renewal, 1));
        continue;
      }
      this.inbox.shift();
      this.take(message);
    }
  }

  private take(message: ClientMessage) {
    switch (message.type) {
      case 'Connect':
        if (message.maxObservedTimestamp) this.server.backend.observe(decodeTimestamp(message.maxObservedTimestamp));
        this.answers = this.server.answersOf(message.sessionId);
        return;
      case 'Authenticate':
        return this.authenticate(message.tokenType === 'None' ? undefined : (message.value ?? ''), message.baseVersion);
      case 'ModifyQuerySet': {
        const removed: object[] = [];
        for (const change of message.modifications) {
          if (change.type === 'Add') {
            this.queries.set(change.queryId, { path: change.udfPath, args: change.args[0] ?? {}, reads: [], journal: change.journal ? { end: change.journal } : {} });
            this.stale.add(change.queryId);
          } else if (this.queries.delete(change.queryId)) {
            this.stale.delete(change.queryId);
            removed.push({ type: 'QueryRemoved', queryId: change.queryId });
          }
        }
        return this.transition({ querySet: message.newVersion }, removed);
      }
      case 'Mutation':
        return this.mutate(message);
      case 'Action':
        void this.act(message);
        return;
      case 'Event':
    }
  }

  private authenticate(token: string | undefined, baseVersion: number) {
    const account = token === undefined ? undefined : this.server.verifyToken(token)?.userId;
    if (token !== undefined && account === undefined) {
      // What the client sent after the token must not run as nobody's: it sends that again over its next connection.
      this.send({ type: 'AuthError', error: 'Could not verify the token.', baseVersion, authUpdateAttempted: true });
      this.end();
      this.socket.close(1000);
      return;
    }
    this.token = token;
    // Tokens are renewed every minute; what the same person sees stays the same.
    if (account !== this.account) for (const id of this.queries.keys()) this.stale.add(id);
    this.account = account;
    this.transition({ identity: baseVersion + 1 });
  }

  private mutate(call: Call) {
    const { backend } = this.server;
    const caller = this.caller();
    const name = functionName(call.udfPath);
    if (backend.switches.spring(caller.account, name, 'cut', (trap) => trap.when === 'before')) return this.cut();
    let answer = this.answers.get(call.requestId);
    if (!answer) {
      const outcome = backend.mutation(call.udfPath, call.args[0] ?? {}, caller);
      answer = { ...answerTo('Mutation', call, outcome), ...(outcome.success && { ts: encodeTimestamp(backend.timestamp) }) };
      // A refused one has written nothing, and runs when it comes again.
      if (outcome.success) this.answers.set(call.requestId, answer);
    }
    if (backend.switches.spring(caller.account, name, 'cut', (trap) => trap.when === 'after')) return this.cut();
    this.send(answer);
    // The client settles the call at the next transition, so one must follow even when nothing that it sees has changed.
    this.owesTransition = true;
    this.flushSoon();
  }

  private async act(call: Call) {
    const { backend } = this.server;
    const caller = this.caller();
    const cuts = (when: 'before' | 'after') => backend.switches.spring(caller.account, functionName(call.udfPath), 'cut', (trap) => trap.when === when);
    if (cuts('before')) return this.cut();
    const outcome = await backend.action(call.udfPath, call.args[0] ?? {}, caller);
    if (cuts('after')) return this.cut();
    this.send(answerTo('Action', call, outcome));
  }

  private flushSoon() {
    if (this.flushing) return;
    this.flushing = true;
    queueMicrotask(() => {
      this.flushing = false;
      if (!this.ended && !this.isExpired()) this.transition();
    });
  }

  /** Runs the queries whose answers may have changed and takes the client from what it was told to what holds now. */
  private transition(versions: { querySet?: number; identity?: number } = {}, modifications: object[] = []) {
    const { backend } = this.server;
    const caller = this.caller();
    const next = { ...this.told, ...versions, ts: backend.timestamp };
    for (const queryId of this.stale) {
      const live = this.queries.get(queryId);
      if (!live) continue;
      const { outcome, reads } = backend.query(live.path, live.args, caller, live.journal);
      live.reads = reads;
      const answer = outcome.success
        ? { type: 'QueryUpdated', value: outcome.value }
        : { type: 'QueryFailed', errorMessage: outcome.message, errorData: outcome.data };
      const text = JSON.stringify(outcome.success ? outcome.value : [outcome.message, outcome.data]);
      if (text === live.answer) continue;
      live.answer = text;
      modifications.push({ ...answer, queryId, logLines: [], journal: live.journal.end ?? null });
    }
    this.stale.clear();
    if (!this.owesTransition && modifications.length === 0 && Object.keys(versions).length === 0) return;
    this.owesTransition = false;
    this.send({ type: 'Transition', startVersion: encodeVersion(this.told), endVersion: encodeVersion(next), modifications });
    this.told = next;
  }

  /** Tells the client when its token has run out; it then comes back with a new one. */
  private isExpired(): boolean {
    if (this.token === undefined || this.server.verifyToken(this.token)) return false;
    if (this.expiredToken !== this.token) {
      this.expiredToken = this.token;
      this.send({ type: 'AuthError', error: 'The token has expired.', baseVersion: this.told.identity, authUpdateAttempted: false });
    }
    return true;
  }

  private caller(): Caller {
    return { account: this.account, origin: this.origin };
  }

  private send(message: object) {
    if (this.held) this.held.push(message);
    else if (this.socket.readyState === this.socket.OPEN) this.socket.send(JSON.stringify(message));
  }
}
