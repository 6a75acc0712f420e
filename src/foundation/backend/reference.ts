import { getFunctionName, makeFunctionReference, type FunctionReference } from 'convex/server';

import type { Read } from './read';

/**
 * References to backend functions by name, as "folder/module:function". The backend's own code is not part of this
 * project, so a table says by hand what a function takes. What it answers stays unknown unless a result is named here:
 * read it with the tolerant readers.
 */
type NoArguments = Record<string, never>;

// The client's own bound on arguments.
type Arguments = Record<string, any>;

export const query = <Args extends Arguments = NoArguments, Result = unknown>(name: `${string}:${string}`) =>
  makeFunctionReference<'query', Args, Result>(name);

export const mutation = <Args extends Arguments = NoArguments, Result = unknown>(name: `${string}:${string}`) =>
  makeFunctionReference<'mutation', Args, Result>(name);

export const action = <Args extends Arguments = NoArguments, Result = unknown>(name: `${string}:${string}`) =>
  makeFunctionReference<'action', Args, Result>(name);

/** The functions that can't be undone. Before each of them the line has to show that it carries. */
export const FINAL = new Set<string>();

/** For what deletes, publishes, buys, or lets something run. */
export function final<F extends FunctionReference<'mutation' | 'action'>>(reference: F): F {
  FINAL.add(getFunctionName(reference));
  return reference;
}

/**
 * For what is final and does more than its arguments say, as another command may wait behind the same id by now. It takes what
 * the person has read along, and the client sends nothing if that no longer holds.
 */
export const asRead = <F extends FunctionReference<'mutation' | 'action'>>(reference: F) =>
  final(reference) as Omit<F, '_args'> & { _args: F['_args'] & { read: Read } };

/** The client refuses such a reference. Only the gate takes it, which refuses locked threads. */
export type PlainOnly<F extends FunctionReference<'mutation' | 'action'>> = Omit<F, '_visibility'> & {
  _visibility: 'only through plainMutation, plainAction or sendPlain';
};

/** Nothing that it takes comes twice, or late over what others have done. Only types know of it. */
interface Once {
  _once: true;
}

/** Words under this name are new ones, or take the place of others. */
type CarriesWords<Args> = 'content' extends keyof Args ? ([Args['content']] extends [never] ? false : true) : false;

/**
 * For what takes words of a thread as they are, or has the backend read or write them. It comes around the other marks, and a
 * reference to what stores words needs one of `certain` and `replacing`.
 */
export function plainOnly<F extends FunctionReference<'mutation' | 'action'>>(
  reference: F & (CarriesWords<F['_args']> extends true ? Once : unknown),
): PlainOnly<F> {
  const name = getFunctionName(reference);
  if (CERTAIN.has(name)) UNREPEATED.add(name);
  return reference as unknown as PlainOnly<F>;
}

/** The functions that the client doesn't repeat after a gap in the line: somebody else may have written, or locked the thread. */
export const UNREPEATED = new Set<string>();

/** For what takes the place of a whole text. */
export function replacing<F extends FunctionReference<'mutation'>>(reference: F): F & Once {
  UNREPEATED.add(getFunctionName(reference));
  return reference as F & Once;
}

/** The functions whose calls end only once it is known whether they have run, however long the line is away. */
export const CERTAIN = new Set<string>();

/** For words, and for what leaves something half done when only its answer is lost. A `LostLine` means that it never ran. */
export function certain<F extends FunctionReference<'mutation'>>(reference: F): F & Once {
  CERTAIN.add(getFunctionName(reference));
  return reference as F & Once;
}
