import type { Node, Props } from '../native/types';
import type { Engine } from './engine';

/** A value on its way from one engine to the other, in which it is made anew. */
export interface Copy {
  in(engine: Engine): unknown;
}

/** Engines hold a copy by an empty object. */
const copies = new WeakMap<object, Copy>();

export function hold(engine: Engine, copy: Copy): object {
  const held = new engine.global.Object();
  held.__serializableRef = true;
  copies.set(held, copy);
  return held;
}

export const copyOf = (held: unknown): Copy | undefined => (held === Object(held) ? copies.get(held as object) : undefined);

export function heldCopy(held: unknown): Copy {
  if (held === undefined) return plain(undefined);
  const copy = copyOf(held);
  if (!copy) throw new Error(`[Worklets] This can't go to the other engine: ${String(held)}`);
  return copy;
}

/** The same in every engine. */
export const plain = (value: unknown): Copy => ({ in: () => value });

/** Made once in each engine. */
export function lasting(copy: Copy): Copy {
  const made = new Map<Engine, unknown>();
  return {
    in(engine) {
      if (!made.has(engine)) made.set(engine, copy.in(engine));
      return made.get(engine);
    },
  };
}

export function arrayCopy(values: Iterable<unknown>): Copy & { all: Copy[] } {
  const all = Array.from(values, heldCopy);
  return { all, in: (engine) => engine.global.Array.from(all, (copy: Copy) => copy.in(engine)) };
}

/** A view's node stays with the object that stands for it. */
export function objectCopy(held: Props, nodes?: WeakMap<object, Node>, source?: unknown): Copy {
  const entries = Object.entries(held).map(([name, value]) => [name, heldCopy(value)] as const);
  const node = source === Object(source) ? nodes?.get(source as object) : undefined;
  return {
    in(engine) {
      const made = new engine.global.Object();
      for (const [name, copy] of entries) made[name] = copy.in(engine);
      if (node) nodes!.set(made, node);
      return made;
    },
  };
}

/** Worklets travel as their text and what they close over. The package itself makes functions of them. */
export function workletCopy(held: Props): Copy {
  const object = objectCopy(held);
  return { in: (engine) => engine.global.__valueUnpacker(object.in(engine)) };
}

/** A function of one engine. The other can only have it called. */
export function functionCopy(home: Engine, run: unknown, name?: string): Copy {
  const copy: Copy = {
    in(engine) {
      if (engine === home) return run;
      const stub = engine.global.__remoteFunctionUnpacker(name);
      copies.set(stub, copy);
      return stub;
    },
  };
  return copy;
}

/** A value that lives in one engine and that the other can ask for. */
export function sharedCopy(home: Engine, homeId: number, initial: Copy, decorateHome: Copy, decorateGuest: Copy): Copy {
  const own = lasting({ in: () => home.global.__shareableHostUnpacker(initial.in(home), decorateHome.in(home)) });
  const copy: Copy = {
    in: (engine) => (engine === home ? own.in(home) : engine.global.__shareableGuestUnpacker(homeId, hold(engine, copy), decorateGuest.in(engine))),
  };
  return copy;
}

/** Plain data as the other engine would make it. */
export function copied(engine: Engine, value: unknown): unknown {
  return value === undefined ? undefined : engine.global.JSON.parse(JSON.stringify(value));
}
