/*
 * Exercises the tags through their real parser, scope and registry, then checks the visible text,
 * the roles and the stored values. `Block` plays the host: it keeps the values in state, rebuilds
 * the scope from them on each render and copies each write to `kept`, where the tests read it. The
 * last tests call the direction and measuring functions directly.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';

import { blockDirection } from '../frame/block-direction';
import { UiRegistryContext } from '../frame/runtime';
import { RuntimeProvider } from '../frame/runtime-gate';
import { UiChildren } from '../frame/ui-children';
import { parseUi } from '../parse-ui';
import { buildScope, typedNames } from '../scope';
import { tableRows } from '../table-rows';
import type { UiElement } from '../ui-node';
import type { UiValue } from '../ui-values';

import { itemWidth } from './carousel';
import { gridColumns } from './grid';
import { UI_REGISTRY } from './registry';
import { rangeOf, sliderText } from './slider';
import { snap } from './snap';
import { trendOf } from './stat';
import { columnsFor } from './table';

// Prints the chart's data as text, so that a test can read what would be drawn. Vitest hoists the
// mock above the imports, so the registry already picks it up.
vi.mock('@/charts/chart-card', () => ({
  ChartCard: ({ chart, pending }: { chart?: object; pending: boolean }) => (
    <Text>{pending ? 'pending' : JSON.stringify(chart)}</Text>
  ),
}));

// Tests that render twice also call `cleanup` in between, because `screen` searches the whole
// document.
afterEach(cleanup);

type Values = ReadonlyMap<string, UiValue>;
/**
 * All values after the latest write, those passed as `held` included. It isn't reset between
 * tests, so it means something only after an event that writes.
 */
let kept: Values;

/**
 * `held` seeds the values once, at the first render. `live` stands for a source that is still
 * arriving, and so is passed inverted to `parseUi`.
 */
function Block({ source, held = [], live = false }: { source: string; held?: [string, UiValue][]; live?: boolean }) {
  const [stored, store] = useState<Values>(() => new Map(held));
  // Held in state to keep one identity across renders. It merges into the values before it, so
  // several writes in a row add up.
  const [set] = useState(() => (values: Values) => store((before) => (kept = new Map([...before, ...values]))));
  const nodes = parseUi(source, !live);
  return (
    <UiRegistryContext value={UI_REGISTRY}>
      <RuntimeProvider runtime={{ scope: buildScope(nodes, stored), typed: typedNames(nodes), stored, set, live }}>
        <UiChildren nodes={nodes} />
      </RuntimeProvider>
    </UiRegistryContext>
  );
}

const show = (source: string, held?: [string, UiValue][]) => render(<Block source={source} held={held} />).container;
/**
 * The first node of the source, for functions that take attributes or children without rendering.
 */
const element = (source: string) => parseUi(source, true)[0] as UiElement;

it('counts only the entries that show', () => {
  // With n at 1, the condition fails for b alone, so c has to be numbered 2.
  const rows = ['a', 'b', 'c'].map((name) => `<item title="${name}" if="n > 1 or '${name}' != 'b'"/>`).join('');
  expect(show(`<slider name="n" value="1"/><list ordered><var name="x" value="1"/>${rows}</list>`).textContent).toContain('1a2c');
  cleanup();
  const steps = show('<steps><step title="a"/><step title="b"/><step title="c" if="false"/></steps>');
  const line = 'div[style*="margin-bottom"], [class*="marginBottom"]';
  // Two steps show and only the first has one after it, so there is a single line.
  expect(steps.querySelectorAll(line).length).toBe(1);
});

// The pipe separates the options here, so the comma stays inside the second one. The answer `b`
// means the second option.
it('takes one answer to a quiz, marks it and says whether it was right', () => {
  const quiz = '<quiz name="river" question="Which?" options="Tejo|Douro, the long one" answer="b" why="It is."/>{river}';
  const container = show(quiz);
  expect(container.textContent).not.toContain('It is.');
  fireEvent.click(screen.getByRole('radio', { name: 'Tejo' }));
  // The index of the pressed option is kept under the quiz's own key, and whether it was right
  // under its name.
  expect([...kept]).toEqual([
    ['~0', 0],
    ['river', false],
  ]);
  // A second press must change nothing: the kept index is still 0.
  fireEvent.click(screen.getByRole('radio', { name: /Douro/ }));
  expect(kept.get('~0')).toBe(0);
  expect(container.textContent).toContain('It is.');
});

// The answer matches neither option, so the result is null and not false, and no mark is drawn.
// The explanation still appears.
it('calls no answer wrong when it can’t tell the right one', () => {
  const container = show('<quiz name="q" options="Tejo|Douro" answer="the northern one" why="It is."/>');
  fireEvent.click(screen.getByRole('radio', { name: 'Tejo' }));
  expect(kept.get('q')).toBeNull();
  expect(container.querySelector('svg')).toBeNull();
  expect(container.textContent).toContain('It is.');
});

// The third option reads '1,234.5' but is kept as the number 1234.5, which is why `n * 2` can show
// 2,469. For the multiple choice, b is pressed last and still lands between a and c.
it('holds what is chosen as a value, and several in the order of the options', () => {
  show('<choice name="n" options="1|2|{1000 + 234.5}" value="2"/><choice name="any" multiple options="a,b,c" value="c,a"/>{n * 2}');
  expect(screen.getByRole('radio', { name: '2' }).getAttribute('aria-checked')).toBe('true');
  fireEvent.click(screen.getByRole('radio', { name: '1,234.5' }));
  expect(kept.get('n')).toBe(1234.5);
  expect(screen.getByText('2,469')).toBeTruthy();
  fireEvent.click(screen.getByRole('checkbox', { name: 'b' }));
  expect(kept.get('any')).toEqual(['a', 'b', 'c']);
});

// The field keeps '1.50' although the value is 1.5, so typing isn't disturbed. The button then
// doubles it to 3, a change from outside, which replaces the text. Text that is no number stays
// visible and is kept as null.
it('leaves a field as it is typed, until something else sets its value', () => {
  show('<input name="n" type="number" label="Amount" value="3"/><button set="n = n * 2">Twice</button>');
  const field = screen.getByLabelText<HTMLInputElement>('Amount');
  fireEvent.change(field, { target: { value: '1.50' } });
  expect([field.value, kept.get('n')]).toEqual(['1.50', 1.5]);
  fireEvent.click(screen.getByRole('button'));
  expect(field.value).toBe('3');
  fireEvent.change(field, { target: { value: 'x' } });
  expect([field.value, kept.get('n')]).toEqual(['x', null]);
});

// 'Mon' is no tab's title, so the first pane shows until a chip is pressed.
it('shows one pane, and the first where the value names none', () => {
  const tabs = '<tabs name="day"><tab title="Sat">one</tab><tab title="Sun">two</tab></tabs>';
  const container = show(tabs, [['day', 'Mon']]);
  expect(container.textContent).toBe('SatSunone');
  fireEvent.click(screen.getByRole('radio', { name: 'Sun' }));
  expect(container.textContent).toBe('SatSuntwo');
});

// Three labels and two values give a null in the third place. A finished chart without data says
// that it can't be drawn, while an unfinished one in a live block counts as pending.
it('draws a chart of what expressions give, once it is whole', () => {
  const chart = '<slider name="p" value="1200" max="5000"/><chart title="Costs" labels="a,b,c" values="{p},{p * 2}"';
  const container = show(`${chart}/>`);
  expect(container.textContent).toContain('"values":[1200,2400,null]');
  cleanup();
  expect(show('<chart title="Costs"/>').textContent).toBe('Couldn’t draw this chart');
  cleanup();
  expect(render(<Block live source="<chart title='Costs' labels='a'><series values='1'/>" />).container.textContent).toBe('pending');
});

// A button inside a button is invalid HTML, so the card's own button can't wrap the controls.
// Pressing the inner one must give 7, and not the 5 that the card sets.
it('lets a pressable card hold controls', () => {
  const container = show('<card title="Trip" set="n = 5"><slider name="n" value="1"/><button set="n = 7">Seven</button>words</card>');
  expect(container.querySelector('button button')).toBeNull();
  fireEvent.click(screen.getByText('Seven'));
  expect(kept.get('n')).toBe(7);
  // A direct DOM click isn't wrapped by the testing library as `fireEvent` is, so it needs `act`
  // for the update to be applied.
  act(() => screen.getByRole('button', { name: 'Trip' }).click());
  expect(kept.get('n')).toBe(5);
});

// Each row holds a role, a source and the one entry that a single press must leave. Controls
// without a name are kept under a key that starts with a tilde.
it.each([
  ['radio', '<choice name="x" options="a"/>', ['x', 'a']],
  ['checkbox', '<choice name="x" multiple options="a"/>', ['x', ['a']]],
  ['checkbox', '<checklist><check>a</check></checklist>', ['~0.0', true]],
  ['radio', '<quiz options="a" answer="1"/>', ['~0', 0]],
  ['switch', '<toggle name="x"/>', ['x', true]],
])('presses a %s with the space bar: %s', (role, source, entry) => {
  show(source);
  fireEvent.keyDown(screen.getByRole(role), { key: ' ' });
  // Compares the whole map, so a press that also wrote something else would fail.
  expect([...kept]).toEqual([entry]);
});

// Digits, signs and expressions don't decide the direction, and neither does the icon's name; the
// first real letters do. In the third source that is the label 'Name', ahead of the later Arabic
// text. Without any words the result is `ltr`.
it('runs the way its first words read', () => {
  const directions = {
    '<card icon="map" title="2 × {n}: حجز"><text>Words</text></card>': 'rtl',
    '<list><item value="12"/><item title="שלום"/></list>': 'rtl',
    '<text>{name} 12</text><input name="name" label="Name"/><text>حجز</text>': 'ltr',
    '<rating value="3"/>': 'ltr',
  };
  // The source is passed as the message, so a failure names its case.
  for (const [source, direction] of Object.entries(directions))
    expect(blockDirection(parseUi(source, true)), source).toBe(direction);
});

it('measures', () => {
  // 9.9 in steps of 3 lands on 9. For 10 in steps of 4 the nearest step is 12, which is held at
  // 10, so the end can be reached although it is no step. Three steps of 0.1 give exactly 0.3,
  // without the floating-point remainder.
  expect([snap(9.9, 0, 10, 3), snap(10, 0, 10, 4), snap(0.31, 0, 1, 0.1), snap(5, 2, 2, 1)]).toEqual([9, 10, 0.3, 2]);
  const range = (source: string) => rangeOf(element(source).attrs);
  expect(range('<slider min="5" max="2" step="-2"/>')).toEqual({ min: 5, max: 5, step: 0.01 });
  // Three decimals in the step allow three in the text, so 4.875 isn't rounded.
  expect(sliderText(4.875, range('<slider step="0.125"/>'), 'kg')).toBe('4.875 kg');
  // Negative zero must not show its sign.
  expect(sliderText(-0, { min: -0.9, step: 0.3 }, undefined)).toBe('0');
  expect([itemWidth('50%', 400), itemWidth('300', 300), itemWidth(undefined, 0)]).toEqual([200, 246, 240]);
  expect([gridColumns('4', 500), gridColumns('abc', 390), gridColumns('9', 2000)]).toEqual([3, 1, 4]);
  expect(['+12%', '\u22123', '12%'].map((change) => trendOf(undefined, change))).toEqual(['up', 'down', undefined]);
  const table = (source: string) => columnsFor(tableRows(element(source).children), new Map());
  // The second row has one cell, so the second column is sized by the first row alone.
  expect(table(`<table>| ab | ${'x'.repeat(30)} |\n| 12345678901 |</table>`)).toEqual([112, 240]);
});
