import { flag, listOf } from './attributes';
import { checkRows, isChecked, nameOf, tabTitles } from './controls';
import { assignmentNames, evaluate } from './expressions/evaluate';
import { readNames } from './expressions/interpolate';
import type { UiElement, UiNode } from './ui-node';
import { coerce, sameValue, toNumber, type UiValue } from './ui-values';

/** What the expressions of a block read, by name. */
export type BlockScope = ReadonlyMap<string, UiValue>;

/** A value that the markup gives a name, as it begins. */
interface Named {
  name: string;
  element: UiElement;
  value: UiValue;
}

/** Undefined for what holds no value. */
export function writtenValue(element: UiElement): UiValue {
  const { attrs, tag } = element;
  const value = attrs.get('value');
  switch (tag) {
    case 'slider':
      return toNumber(value) ?? toNumber(attrs.get('min')) ?? 0;
    case 'input':
      return attrs.get('type') === 'number' ? (toNumber(value) ?? null) : (value ?? '');
    case 'choice':
      return flag(attrs, 'multiple') ? listOf(value) : coerce(value);
    case 'toggle':
      return flag(attrs, 'value') || flag(attrs, 'checked') || flag(attrs, 'on');
    case 'details':
      return flag(attrs, 'open');
    case 'tabs':
      return value ?? tabTitles(element)[0] ?? null;
    case 'var':
      return coerce(value);
    case 'quiz':
      return null;
    default:
      return undefined;
  }
}

const known = new WeakMap<UiElement, readonly Named[]>();

/** A closed element keeps its names, so that a growing block is read only where it grows. */
function namedIn(nodes: readonly UiNode[]): readonly Named[] {
  const found: Named[] = [];
  const visit = (node: UiNode) => {
    if (node.type === 'text') return;
    const kept = known.get(node);
    if (kept) {
      found.push(...kept);
      return;
    }
    const from = found.length;
    const name = nameOf(node);
    const value = name === undefined ? undefined : node.tag === 'checklist' ? 0 : writtenValue(node);
    if (name !== undefined && value !== undefined) found.push({ name, element: node, value });
    node.children.forEach(visit);
    if (node.closed) known.set(node, found.slice(from));
  };
  nodes.forEach(visit);
  return found;
}

/** A value may be computed from those before it, and is so until the person sets it. */
const begun = (value: UiValue, scope: BlockScope): UiValue =>
  typeof value === 'string' && /^\s*\{[^{}]*\}\s*$/.test(value) ? (evaluate(value, scope) ?? value) : value;

export function buildScope(nodes: readonly UiNode[], stored: ReadonlyMap<string, UiValue>): BlockScope {
  const scope = new Map<string, UiValue>();
  for (const { name, element, value } of namedIn(nodes)) {
    const isCount = element.tag === 'checklist';
    if (isCount) scope.set(name, checkRows(element).filter((row) => isChecked(row, stored)).length);
    else scope.set(name, stored.has(name) ? stored.get(name) : begun(value, scope));
  }
  return scope;
}

const assignedIn = (nodes: readonly UiNode[]): ReturnType<typeof assignmentNames> =>
  nodes.flatMap((node) =>
    node.type === 'text' ? [] : [...assignmentNames(node.attrs.get('set') ?? ''), ...assignedIn(node.children)],
  );

/** What is chosen among such words is one of them, or tells them. */
const CHOSEN_AMONG = ['options', 'answer', 'correct', 'value'];

const chosenIn = (named: readonly Named[]): ReturnType<typeof assignmentNames> =>
  named.map(({ name, element: { attrs } }) => ({
    name,
    from: new Set(CHOSEN_AMONG.flatMap((each) => readNames(attrs.get(each) ?? ''))),
  }));

/** The names whose values come from what the person types: as it is typed, or computed or chosen from it by a press. */
export type TypedNames = ReadonlyMap<string, 'as typed' | 'computed'>;

export function typedNames(nodes: readonly UiNode[]): TypedNames {
  const named = namedIn(nodes);
  const inputs = named.filter(({ element }) => element.tag === 'input');
  const typed = new Map<string, 'as typed' | 'computed'>(inputs.map(({ name }) => [name, 'as typed']));
  if (typed.size === 0) return typed;
  const derived = [...assignedIn(nodes), ...chosenIn(named)];
  for (let count = 0; count < typed.size; ) {
    count = typed.size;
    for (const { name, from } of derived) if ([...from].some((each) => typed.has(each))) typed.set(name, 'computed');
  }
  return typed;
}

export const sameScope = (one: BlockScope, other: BlockScope): boolean =>
  one.size === other.size && [...one].every(([name, value]) => other.has(name) && sameValue(value, other.get(name)));
