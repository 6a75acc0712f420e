import type { ObjectType, PropertyValidators } from 'convex/values';

import type { AccountFiles } from './files';
import type { Reader, Writer } from './tables';

/** Of the tables, `db` holds the caller's own rows and `shared` those that all accounts see. */
export type QueryContext = {
  readonly account: string;
  readonly db: Reader;
  readonly shared: Reader;
  readonly files: Pick<AccountFiles, 'url'>;
  /** Stays with a live query from one run to the next, as the place where a page of a list ends. */
  readonly journal: { end?: string };
};

export type MutationContext = {
  readonly account: string;
  /** The address under which the calling client reaches the service. */
  readonly origin: string;
  readonly db: Writer;
  readonly shared: Writer;
  readonly files: AccountFiles;
  /** Runs later on the account's clock, in a transaction of its own; not at all when this one fails. */
  readonly after: (ms: number, run: (ctx: MutationContext) => void) => void;
};

export type ActionContext = {
  readonly account: string;
  /** Reads and writes in one transaction. An action may have several, with waiting between them. */
  readonly transact: <T>(run: (ctx: MutationContext) => T) => T;
};

type Contexts = {
  query: QueryContext;
  /** A query that also answers clients that are signed out. */
  openQuery: Pick<QueryContext, 'shared' | 'files'>;
  mutation: MutationContext;
  action: ActionContext;
  /** For tests, for looking at states (over HTTP under /service/) and for the service's own pages; never called by the app. */
  backstage: MutationContext;
};

export type FunctionKind = keyof Contexts;

export type BackendFunction<K extends FunctionKind = FunctionKind> = {
  readonly kind: K;
  readonly args: PropertyValidators;
  readonly run: (ctx: Contexts[K], args: never) => unknown;
};

const declare =
  <K extends FunctionKind>(kind: K) =>
  <A extends PropertyValidators>(args: A, run: (ctx: Contexts[K], args: ObjectType<A>) => unknown): BackendFunction<K> => ({ kind, args, run });

export const query = declare('query');
export const openQuery = declare('openQuery');
export const mutation = declare('mutation');
export const action = declare('action');
export const backstage = declare('backstage');

/** The functions of some modules by their whole names, such as "appearance.account.get". */
export function functionsOf(modules: Record<string, Record<string, unknown>>): ReadonlyMap<string, BackendFunction> {
  const isFunction = (value: unknown): value is BackendFunction => typeof value === 'object' && value !== null && 'kind' in value && 'run' in value;
  const named = Object.entries(modules).flatMap(([path, module]) =>
    Object.entries(module).flatMap(([name, value]) => (isFunction(value) ? [[`${path}.${name}`, value] as const] : [])),
  );
  return new Map(named);
}
