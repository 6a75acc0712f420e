import { attr, flag, listOf } from '../attributes';
import { checkRows, localKey, nameOf, rightOption, tabTitles } from '../controls';
import { collapseText, plainInline } from '../inline-text';
import { writtenValue } from '../scope';
import type { UiElement, UiNode } from '../ui-node';
import { coerce, withUnit, type UiValue } from '../ui-values';

import { placedId, textIn } from './placed-id';

/** What can be set in an interactive block, and the names that find its value again. */
export interface Control {
  /** Where the phone keeps the value. */
  key: string;
  /** Under which the backend saves it. */
  id: string;
  kind: 'check' | 'quiz' | 'mark' | 'slider' | 'input' | 'choice' | 'toggle' | 'view' | 'value';
  /** What the markup gives. */
  initial: UiValue;
  label?: string;
  /** How a value reads in words. */
  says?: (value: UiValue) => string | undefined;
  /** For a row of a checklist: all rows of that list. */
  rows?: readonly Control[];
}

export interface ControlIndex {
  byKey: ReadonlyMap<string, Control>;
  byId: ReadonlyMap<string, Control>;
}

export const NO_CONTROLS: ControlIndex = { byKey: new Map(), byId: new Map() };

export function indexControls(nodes: readonly UiNode[]): ControlIndex {
  const byKey = new Map<string, Control>();
  const byId = new Map<string, Control>();
  const visit = (node: UiNode) => {
    if (node.type === 'text') return;
    for (const control of controlsOf(node)) {
      if (byKey.has(control.key)) continue;
      byKey.set(control.key, control);
      byId.set(control.id, control);
    }
    node.children.forEach(visit);
    if (node.tag !== 'checklist') return;
    const rows = checkRows(node).flatMap(({ id }) => byKey.get(localKey(id)) ?? []);
    for (const row of rows) row.rows = rows;
  };
  nodes.forEach(visit);
  return byKey.size > 0 ? { byKey, byId } : NO_CONTROLS;
}

export function controlsOf(element: UiElement): Control[] {
  const { attrs } = element;
  const name = nameOf(element);
  const local = { key: localKey(element.id), id: placedId(element) };
  const place = name === undefined ? local : { key: name, id: name };
  const labelled = (...names: string[]) => labelFrom(attr(attrs, ...names));
  const says = (value: UiValue) => valueWords(value, attrs.get('unit'));

  const initial = writtenValue(element);

  switch (element.tag) {
    case 'check':
      return [{ ...local, kind: 'check', initial: flag(attrs, 'checked'), label: labelFrom(textIn(element)) }];
    case 'quiz': {
      const label = labelled('question', 'title', 'prompt');
      const quiz: Control = { ...local, kind: 'quiz', initial: null, label, says: answerWords(element) };
      return name === undefined ? [quiz] : [quiz, { ...place, kind: 'mark', initial: null }];
    }
    case 'slider':
      return [{ ...place, kind: 'slider', initial, label: labelled('label', 'title'), says }];
    case 'input':
      return [{ ...place, kind: 'input', initial, label: labelled('label', 'title', 'placeholder') }];
    case 'choice':
      return [{ ...place, kind: 'choice', initial, label: labelled('label', 'title'), says }];
    case 'toggle':
      return [{ ...place, kind: 'toggle', initial, label: labelled('label', 'title') }];
    case 'tabs': {
      const chosen = name === undefined ? undefined : attrs.get('value');
      return [{ ...place, kind: 'view', initial: chosen ?? tabTitles(element)[0] ?? null }];
    }
    case 'details':
      return [{ ...place, kind: 'view', initial }];
    case 'var':
      return name === undefined ? [] : [{ ...place, kind: 'value', initial, label: name }];
    default:
      return [];
  }
}

const labelFrom = (text = '') => plainInline(collapseText(text)).trim() || undefined;

function answerWords({ attrs }: UiElement) {
  const options = listOf(attrs.get('options'));
  const right = rightOption(options, attr(attrs, 'answer', 'correct'));
  return (value: UiValue) => {
    const option = typeof value === 'number' ? options[value] : undefined;
    if (option === undefined) return undefined;
    return `answered ${option}${right < 0 ? '' : value === right ? ' (correct)' : ' (incorrect)'}`;
  };
}

function valueWords(value: UiValue, unit: string | undefined): string | undefined {
  if (Array.isArray(value)) return value.map((item) => withUnit(item, unit)).join(', ') || 'none';
  const plain = typeof value === 'string' ? coerce(value) : value;
  if (typeof plain === 'number') return withUnit(String(Math.round(plain * 100) / 100), unit);
  return typeof value === 'string' ? withUnit(value, unit) : undefined;
}
