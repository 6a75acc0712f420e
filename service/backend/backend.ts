/*
 * Runs named functions over tables in memory, one store per account and one shared by all. A
 * client's call passes `find`, which checks name, kind and arguments, and then runs with readers
 * for a query or with writers inside `transact`. `commit` moves the timestamp on and hands the
 * writes to the followers, and work put off with `after` comes back through `transact` later. What
 * a function throws becomes an unsuccessful `Outcome` in `query`, `mutation`, `action` and
 * `backstage`, whereas `transact` itself lets errors through.
 */
import { ConvexError, convexToJson, jsonToConvex, type JSONValue, type Value } from 'convex/values';

import { checkArgs, RefusedCall, refuseFields } from './check-args';
import { Clock } from './clock';
import { Files } from './files';
import type { ActionContext, BackendFunction, FunctionKind, MutationContext, QueryContext } from './functions';
import { Switches } from './switches';
import { Reader, Store, Writer, type Read, type Row, type Write } from './tables';

/** Who calls, and the address under which that client reaches the service. Nobody is signed in without an account. */
export type Caller = { account: string | undefined; origin: string };

/**
 * `data` is set only for a `ConvexError`; other failures carry their message alone.
 */
export type Outcome = { success: true; value: JSONValue } | { success: false; message: string; data?: JSONValue };

/** "appearance/account:get", as clients write it, is "appearance.account.get" everywhere else. */
export const functionName = (path: string) => path.replace(/[/:]/g, '.');

/** Runs the functions over the rows in memory, and tells its followers what was written. */
export class Backend {
  readonly files = new Files();
  readonly switches = new Switches();
  /** The time of the last write, in the form that the clients compare. */
  timestamp = 0n;

  /**
   * Rows for all accounts together. Those with an `account` field go when that account is reset.
   */
  private readonly shared = new Store();
  /**
   * By account, with the empty string for callers who are not signed in.
   */
  private readonly stores = new Map<string, Store>();
  private readonly clocks = new Map<string, Clock>();
  private readonly followers = new Set<(writes: Write[]) => void>();
  /**
   * The pace that new clocks start with; clocks that exist keep their own.
   */
  private pace = 1;

  constructor(private readonly functions: ReadonlyMap<string, BackendFunction>) {}

  /** Calls back within each commit; the answer ends that. */
  follow(follower: (writes: Write[]) => void): () => void {
    // A set holds the same function once, however often it is added, and a single cancelling
    // removes it.
    this.followers.add(follower);
    return () => this.followers.delete(follower);
  }

  /** A client may have seen later times than this process, when it was started anew. */
  observe(timestamp: bigint): void {
    // Time only moves forward here, so the next commit is later than anything that client has
    // seen.
    if (timestamp > this.timestamp) this.timestamp = timestamp;
  }

  query(path: string, args: JSONValue, caller: Caller, journal: QueryContext['journal'] = {}): { outcome: Outcome; reads: Read[] } {
    // The readers are made outside `settle`, so that a failed query still reports what it read
    // before it failed.
    const db = new Reader(this.storeOf(caller.account ?? ''));
    const shared = new Reader(this.shared);
    const outcome = settle(() => {
      const [found, values] = this.find(path, args, caller, ['query', 'openQuery']);
      // An open query needs no account and gets the empty string even when the caller has one;
      // `db` still reads the caller's store.
      const account = found.kind === 'openQuery' ? '' : signedIn(caller);
      const ctx: QueryContext = { account, db, shared, files: this.files.of(account, caller.origin), journal };
      const answer = answerOf(found, ctx, values);
      // Comes after the run, so that a planned failure still has the reads of a normal answer.
      // `mutation` and `action` spring it before the run, so that nothing is written.
      this.springFailure(path, caller);
      return answer;
    });
    return { outcome, reads: [...db.reads, ...shared.reads] };
  }

  mutation(path: string, args: JSONValue, caller: Caller): Outcome {
    return settle(() => {
      const [found, values] = this.find(path, args, caller, ['mutation']);
      const account = signedIn(caller);
      this.springFailure(path, caller);
      return this.transact(account, caller.origin, (ctx) => answerOf(found, ctx, values));
    });
  }

  async action(path: string, args: JSONValue, caller: Caller): Promise<Outcome> {
    try {
      const [found, values] = this.find(path, args, caller, ['action']);
      const account = signedIn(caller);
      this.springFailure(path, caller);
      // An action is not one transaction: each `transact` commits by itself, and its writes stay
      // if the action fails later.
      const ctx: ActionContext = { account, transact: (run) => this.transact(account, caller.origin, run) };
      // The `await` must stand inside the `try`, or a rejected promise would escape the conversion
      // to an outcome.
      return { success: true, value: convexToJson(((await found.run(ctx as never, values as never)) ?? null) as Value) };
    } catch (error) {
      return failure(error);
    }
  }

  /**
   * Takes the dotted name as it is and accepts only backstage functions, which `find` in turn
   * refuses to clients. Switches are not consulted here.
   */
  backstage(name: string, args: JSONValue, caller: Caller): Outcome {
    return settle(() => {
      const found = this.functions.get(name);
      if (found?.kind !== 'backstage') throw new RefusedCall(`There is no backstage function ${name}.`);
      const values = jsonToConvex(args);
      checkArgs(found.args, values);
      return this.transact(signedIn(caller), caller.origin, (ctx) => answerOf(found, ctx, values));
    });
  }

  /** How fast scheduled work goes, for one account or for all. */
  setPace(pace: number, account?: string): void {
    if (account === undefined) this.pace = pace;
    // For a single account `clockOf` makes the clock if there is none yet, so the pace already
    // holds for its first task.
    for (const clock of account === undefined ? this.clocks.values() : [this.clockOf(account)]) clock.setPace(pace);
  }

  /** Forgets what one account, or everyone, has stored, and sets the switches back. */
  reset(account?: string): void {
    const accounts = account === undefined ? [...this.stores.keys()] : [account];
    for (const each of accounts) {
      // Waiting tasks go before the rows, so that none of them writes into the emptied store. A
      // clock made later starts at the general pace again.
      this.clocks.get(each)?.clear();
      this.clocks.delete(each);
      this.empty(this.storeOf(each));
    }
    // Rows are removed through a commit, so followers hear of it. For one account, only shared
    // rows that bear its name go.
    this.empty(this.shared, (row) => account === undefined || ('account' in row && row.account === account));
    this.files.forget(account);
    this.switches.reset(account);
    if (account === undefined) this.pace = 1;
  }

  close(): void {
    for (const clock of this.clocks.values()) clock.clear();
  }

  /** Where the service has these words of an account: the names of tables, or "files". */
  holds(words: string, account: string): string[] {
    // The words are sought in each row's JSON text, so names of fields match as well as values.
    const stores = [this.storeOf(account), this.shared];
    const found = stores.flatMap(({ tables }) =>
      [...tables].flatMap(([{ name }, rows]) => ([...rows.values()].some((row) => JSON.stringify(row).includes(words)) ? [name] : [])),
    );
    return this.files.hold(words, account) ? [...found, 'files'] : found;
  }

  /** Everyone who has ever called. */
  get accounts(): string[] {
    // Lists the stores, which outlive a reset. The empty string is among them once a query came
    // without an account.
    return [...this.stores.keys()];
  }

  transact<T>(account: string, origin: string, run: (ctx: MutationContext) => T): T {
    const db = new Writer(this.storeOf(account));
    const shared = new Writer(this.shared);
    const later: [number, (ctx: MutationContext) => void][] = [];
    // `run` must finish its work before it returns, because the commit follows at once. If it
    // throws, neither the commit nor the scheduling below is reached.
    const result = run({ account, origin, db, shared, files: this.files.of(account, origin), after: (ms, task) => later.push([ms, task]) });
    this.commit(db, shared);
    // Each task runs as a transaction of its own, for the same account and origin, and may put off
    // further work.
    for (const [ms, task] of later) this.clockOf(account).after(ms, () => this.transact(account, origin, task));
    return result;
  }

  private commit(...writers: Writer[]) {
    for (const writer of writers) writer.commit();
    const now = BigInt(Date.now()) * 1_000_000n;
    // Milliseconds become nanoseconds, and a tie adds one: two commits at millisecond 5 get
    // 5000000 and 5000001. So no two commits share a timestamp, even if the system clock goes
    // back.
    this.timestamp = now > this.timestamp ? now : this.timestamp + 1n;
    const writes = writers.flatMap((writer) => writer.writes);
    // Followers are called after all writers have committed, and not at all when nothing was
    // written.
    if (writes.length > 0) for (const follower of this.followers) follower(writes);
  }

  private empty(store: Store, goes: (row: Row) => boolean = () => true) {
    const writer = new Writer(store);
    for (const [table, rows] of store.tables) for (const row of rows.values()) if (goes(row)) writer.remove(table, row.id);
    this.commit(writer);
  }

  private find(path: string, args: JSONValue, caller: Caller, kinds: FunctionKind[]): [BackendFunction, Value] {
    const name = functionName(path);
    const found = this.functions.get(name);
    // A function that is switched off or backstage gets the same answer as one that does not
    // exist.
    if (!found || found.kind === 'backstage' || this.switches.lacks(caller.account, name)) {
      throw new RefusedCall(`Could not find public function for '${path}'. Did you forget to run \`npx convex dev\` or \`npx convex deploy\`?`);
    }
    // The message names the first of `kinds`, so a mutation called as a query is reported as
    // `query`, though `openQuery` would pass too.
    if (!kinds.includes(found.kind)) throw new RefusedCall(`Trying to execute ${path} as ${kinds[0]}, but it is defined as ${found.kind}.`);
    const values = jsonToConvex(args);
    refuseFields(values, (field) => this.switches.lacks(caller.account, field));
    checkArgs(found.args, values);
    return [found, values];
  }

  private springFailure(path: string, caller: Caller) {
    const trap = this.switches.spring(caller.account, functionName(path), 'fail');
    // A trap with `data` fails as a `ConvexError`, whose data reaches the client; one without it
    // fails as a plain error with its words.
    if (trap) throw trap.data === undefined ? new Error(trap.words) : new ConvexError(trap.data);
  }

  private storeOf(account: string): Store {
    // Makes the store on first use and keeps it, so that later calls for the account find the same
    // rows.
    const store = this.stores.get(account) ?? new Store();
    this.stores.set(account, store);
    return store;
  }

  private clockOf(account: string): Clock {
    const clock = this.clocks.get(account) ?? new Clock(this.pace);
    this.clocks.set(account, clock);
    return clock;
  }
}

/**
 * A function that returns nothing answers null, since undefined is not a Convex value.
 */
const answerOf = (found: BackendFunction, ctx: object, values: Value) => convexToJson((found.run(ctx as never, values as never) ?? null) as Value);

function signedIn(caller: Caller): string {
  if (caller.account === undefined) throw new Error('Not authenticated');
  return caller.account;
}

/**
 * Catches only what is thrown while `run` is running, which is why `action` has a `try` of its
 * own.
 */
function settle(run: () => JSONValue): Outcome {
  try {
    return { success: true, value: run() };
  } catch (error) {
    return failure(error);
  }
}

/**
 * The special kinds are tested before the general case. `ConvexError('full')` gives the message
 * "[Request ID: local] Uncaught ConvexError: full" and the data "full"; data that is not a string
 * appears in the message as JSON.
 */
function failure(error: unknown): Outcome {
  const tag = '[Request ID: local]';
  if (error instanceof ConvexError) {
    const data = error.data as Value;
    const words = typeof data === 'string' ? data : JSON.stringify(convexToJson(data));
    return { success: false, message: `${tag} Uncaught ConvexError: ${words}`, data: convexToJson(data) };
  }
  if (error instanceof RefusedCall) return { success: false, message: `${tag} ${error.message}` };
  // Functions refuse with a plain Error. Any other kind is a fault of the service itself, which its developer must see.
  if (!(error instanceof Error) || error.constructor !== Error) console.error(error);
  return { success: false, message: `${tag} Uncaught Error: ${error instanceof Error ? error.message : String(error)}` };
}
