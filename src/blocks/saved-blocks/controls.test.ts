import { expect, it } from 'vitest';

import type { UiElement, UiNode } from '../ui-node';

import { asWritten, changeFor, storedFrom } from './changes';
import { controlsOf, indexControls, NO_CONTROLS } from './controls';
import { placedId } from './placed-id';

const element = (tag: string, attrs: Record<string, string> = {}, children: UiNode[] = [], id = '0'): UiElement => ({
  type: 'element',
  id,
  tag,
  attrs: new Map(Object.entries(attrs)),
  children,
  closed: true,
});
const words = (text: string): UiNode => ({ type: 'text', text });
const first = (tag: string, attrs: Record<string, string> = {}) => controlsOf(element(tag, attrs))[0]!;

it('names a control by its place and its words', () => {
  const quiz = element('quiz', { title: 'Q', options: 'a,b' }, [words(' x\n y ')]);
  // FNV-1a of "quiz|Q|a,b|x y".
  expect(placedId(quiz)).toBe('~0:qe2wbh');
  expect(placedId({ ...quiz, children: [] })).not.toBe(placedId(quiz));
});

it.each([
  ['quiz', { options: 'Red,Blue', answer: '2' }, 1, 'answered Blue (correct)'],
  ['quiz', { options: 'Red,Blue', answer: '2' }, 0, 'answered Red (incorrect)'],
  ['quiz', { options: 'Red,Blue' }, 0, 'answered Red'],
  ['slider', { unit: '%' }, 12.346, '12.35%'],
  ['choice', { multiple: '', value: 'x' }, [], 'none'],
  ['choice', { unit: 'km' }, ['2', '3'], '2 km, 3 km'],
  ['choice', { value: 'x' }, null, undefined],
  ['toggle', {}, true, undefined],
])('a %s with %j at %j says %s', (tag, attrs, value, says) => {
  expect(changeFor(first(tag, attrs), value)).toMatchObject({ value });
  expect(changeFor(first(tag, attrs), value).says).toBe(says);
});

it('takes from the markup how each control begins', () => {
  const tabs = element('tabs', { name: 't' }, [element('tab', { title: 'One' })]);
  expect(controlsOf(tabs)[0]).toMatchObject({ key: 't', id: 't', kind: 'view', initial: 'One' });
  expect(first('input', { type: 'number', value: 'x', label: ' **Your**\n age ' })).toMatchObject({
    initial: null,
    label: 'Your age',
  });
  expect(first('slider', { min: '5' }).initial).toBe(5);
  expect(first('toggle', { on: '' }).initial).toBe(true);
  expect(controlsOf(element('quiz', { name: 'q' })).map(({ key, kind }) => [key, kind])).toEqual([
    ['~0', 'quiz'],
    ['q', 'mark'],
  ]);
  expect(controlsOf(element('var'))).toEqual([]);
  expect(indexControls([words('x'), element('card')])).toBe(NO_CONTROLS);
});

it('saves a checklist as a whole, a single check only when it is changed', () => {
  const rows = ['0.0', '0.1'].map((id) => element('check', { checked: '' }, [words(id)], id));
  const { byKey } = indexControls([element('checklist', {}, rows), element('check', {}, [], '1')]);
  const row = byKey.get('~0.0')!;
  expect(row.rows).toHaveLength(2);
  expect(changeFor(row, true)).toMatchObject({ value: true, label: '0.0' });
  expect(asWritten(row)).toMatchObject({ value: true, ifAbsent: true });
  expect(changeFor(byKey.get('~1')!, false)).toEqual({ control: byKey.get('~1')!.id, kind: 'check', reset: true });
});

it('lays what was set here over what was saved', () => {
  const index = indexControls([
    element('slider', { name: 'a' }),
    element('slider', { name: 'a' }, [], '1'),
    element('toggle', {}, [], '2'),
  ]);
  expect(index.byKey.size).toBe(2);
  const toggle = index.byKey.get('~2')!;
  const saved = new Map<string, number | boolean>([
    ['a', 1],
    [toggle.id, true],
    ['gone', 3],
  ]);
  expect([...storedFrom(index, saved, new Map([['a', 2]]))]).toEqual([
    ['a', 2],
    ['~2', true],
  ]);
});
