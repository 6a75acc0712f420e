/*
 * Keeps a change of one value from redrawing a whole block. RuntimeProvider hands a runtime down
 * in a context of its own, and RuntimeGate puts another one around some nodes, which goes on
 * giving out the old runtime until something they mention differs. Two weak maps remember the
 * words of each node and the names changed between two runtimes.
 */
import { useState, type ReactNode } from 'react';

import { localKey } from '../controls';
import type { UiNode } from '../ui-node';
import { sameValue, type UiValue } from '../ui-values';

import { createRuntimeContext, UiRuntimeContext, useUiRuntime, type BlockRuntime } from './runtime';

type Values = ReadonlyMap<string, UiValue>;

function differences(one: Values, other: Values): string[] {
  if (one === other) return [];
  // Asking `has` as well tells a key that holds undefined from one that is absent.
  const isSame = (key: string) => one.has(key) === other.has(key) && sameValue(one.get(key), other.get(key));
  return [...new Set([...one.keys(), ...other.keys()])].filter((key) => !isSame(key));
}

const changes = new WeakMap<BlockRuntime, { next: BlockRuntime; names: ReadonlySet<string> }>();

/** The names and keys whose values differ. All parts of a block ask for the same two runtimes one after another. */
function changedNames(before: BlockRuntime, next: BlockRuntime): ReadonlySet<string> {
  const known = changes.get(before);
  if (known?.next === next) return known.names;
  const names = new Set([
    ...differences(before.scope, next.scope),
    ...differences(before.stored, next.stored),
    ...differences(before.typed, next.typed),
  ]);
  changes.set(before, { next, names });
  return names;
}

const mentioned = new WeakMap<UiNode, ReadonlySet<string>>();

/**
 * Takes too many words rather than too few: an extra one costs a needless redraw, a missed one
 * would leave an old value on the screen.
 */
const NAMES = /[a-z_]\w*/gi;

/** All words of a node that may name a value, whether they do or not. */
function namesOf(node: UiNode): ReadonlySet<string> {
  const known = mentioned.get(node);
  if (known) return known;
  const names = new Set<string>();
  const take = (text: string) => {
    for (const [name] of text.matchAll(NAMES)) names.add(name);
  };
  if (node.type === 'text') {
    if (node.text.includes('{')) take(node.text);
  } else {
    // A value may be stored under the node's own key, so the node counts as mentioning it even
    // without a `name`.
    names.add(localKey(node.id));
    for (const [attribute, value] of node.attrs)
      if (value.includes('{') || ['name', 'if', 'set'].includes(attribute)) take(value);
  }
  mentioned.set(node, names);
  return names;
}

const concerns = (node: UiNode, changed: ReadonlySet<string>): boolean => {
  const names = namesOf(node);
  return (
    [...changed].some((name) => names.has(name)) ||
    (node.type === 'element' && node.children.some((child) => concerns(child, changed)))
  );
};

function isSameFor(nodes: readonly UiNode[], before: BlockRuntime, next: BlockRuntime): boolean {
  if (before === next) return true;
  // These two can concern any part, so no names are compared.
  if (before.live !== next.live || before.set !== next.set) return false;
  const changed = changedNames(before, next);
  return changed.size === 0 || !nodes.some((node) => concerns(node, changed));
}

export function RuntimeProvider({ runtime, children }: { runtime: BlockRuntime; children: ReactNode }) {
  // UiRuntimeContext carries this context and not the runtime. It stays the same for the
  // provider's life, so a new runtime reaches only the readers of `Own`.
  const [Own] = useState(createRuntimeContext);
  return (
    <UiRuntimeContext value={Own}>
      <Own value={runtime}>{children}</Own>
    </UiRuntimeContext>
  );
}

/** Hands the block's values on only when one has changed that the nodes mention, so that the others are not drawn anew. */
export function RuntimeGate({ nodes, children }: { nodes: readonly UiNode[]; children: ReactNode }) {
  const runtime = useUiRuntime();
  const [kept, keep] = useState(runtime);
  // Compared with the runtime last handed on, not with the previous render's, so changes that were
  // held back are still counted later.
  const shown = isSameFor(nodes, kept, runtime) ? kept : runtime;
  // Setting state while rendering makes React render again at once. By then `kept` is the shown
  // runtime, so it doesn't loop.
  if (shown !== kept) keep(shown);
  return <RuntimeProvider runtime={shown}>{children}</RuntimeProvider>;
}
