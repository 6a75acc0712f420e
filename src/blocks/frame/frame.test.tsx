/*
 * Renders whole blocks from source text with a few small parts and checks the words that come out,
 * which parts draw again, what is sent and which pictures are asked for. Block owns the values: it
 * reads the source, keeps what the parts set and hands both down through RuntimeProvider. Picture
 * modules are mocked to show their addresses as words, so the tests can search the text for them.
 * Each test starts with fake timers and a thread host, and both are undone afterwards.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState, type ReactNode } from 'react';
import { Text, View } from 'react-native';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { setThreadHost, type ThreadHost } from '@/app-state/thread-host';

import { createUiReader, parseUi } from '../parse-ui';
import { PressBox } from '../pieces/press-box';
import { buildScope, typedNames } from '../scope';
import type { UiElement } from '../ui-node';
import type { UiValue } from '../ui-values';

import { groupNodes } from './groups';
import { PicturesAhead } from './pictures-ahead';
import { UiRegistryContext, type UiPartProps } from './runtime';
import { RuntimeProvider } from './runtime-gate';
import { useUiAction } from './ui-action';
import { UiChildren } from './ui-children';
import { useUiText } from './ui-text';
import { useUiValue } from './use-ui-value';

/**
 * Hoisted because vi.mock is lifted above the imports, where an ordinary constant would not be
 * initialised yet.
 */
const { setStringAsync } = vi.hoisted(() => ({ setStringAsync: vi.fn(async () => true) }));
vi.mock('expo-clipboard', () => ({ setStringAsync }));
vi.mock('@/platform/links', () => ({ links: { open: vi.fn(async () => {}) } }));
// Loads only when its button is clicked, so a test chooses the moment from which the address
// counts as loaded.
vi.mock('@/media/picture-ahead', () => ({
  PictureAhead: ({ uri, onLoad }: { uri: string; onLoad: () => void }) => <button onClick={onLoad}>{`ahead ${uri}`}</button>,
}));
vi.mock('@/media/picture', () => ({ Picture: ({ uri }: { uri: string }) => <Text>{`picture ${uri}`}</Text> }));

/**
 * Ids of the parts rendered since the list was last emptied. Tests empty it after the first render
 * to see the redraws alone.
 */
const drawn: string[] = [];

function Card({ node, style }: UiPartProps) {
  drawn.push(node.id);
  const textOf = useUiText();
  return (
    <View style={style}>
      <Text>{textOf(node.attrs.get('title'))}</Text>
      <UiChildren nodes={node.children} />
    </View>
  );
}

function Field({ node }: UiPartProps) {
  drawn.push(node.id);
  // Number() keeps the plus an addition even if the value is text: "1" becomes 2, not "11".
  const [value, setValue] = useUiValue(node, 0);
  return <button onClick={() => setValue(Number(value) + 1)}>{`raise ${value}`}</button>;
}

function Button({ node }: UiPartProps) {
  // Only a button may send its own words. An item needs a `send` attribute, otherwise it has no
  // action here and draws nothing.
  const action = useUiAction(node, { sendsItsWords: node.tag === 'button' });
  if (!action) return null;
  return (
    <PressBox action={action} node={node} accessibilityLabel={action.leads}>
      <Text>press</Text>
    </PressBox>
  );
}

/**
 * Slider and input share one part, so where the tests treat them differently, it comes from
 * typedNames and not from the drawing.
 */
const REGISTRY = new Map([
  ['card', Card],
  ['slider', Field],
  ['input', Field],
  ['button', Button],
  ['item', Button],
]);

/** A block without what keeps its values. */
function Block({ source, live = false, children }: { source: string; live?: boolean; children?: ReactNode }) {
  // One reader for as long as the block is mounted, so a source that grows by rerendering goes
  // through the same reader each time.
  const [read] = useState(createUiReader);
  const [stored, store] = useState<ReadonlyMap<string, UiValue>>(new Map());
  // Made once, since RuntimeGate compares `set` by identity and a new function on each render
  // would redraw every part. New values are laid over the held ones, so setting one name keeps the
  // others.
  const [set] = useState(() => (values: ReadonlyMap<string, UiValue>) => store((held) => new Map([...held, ...values])));
  const nodes = read(source, !live);
  return (
    <UiRegistryContext value={REGISTRY}>
      <RuntimeProvider runtime={{ scope: buildScope(nodes, stored), typed: typedNames(nodes), stored, set, live }}>
        <PicturesAhead nodes={nodes}>
          <UiChildren nodes={nodes} />
        </PicturesAhead>
        {children}
      </RuntimeProvider>
    </UiRegistryContext>
  );
}

const host = { say: vi.fn(async () => true) } as unknown as ThreadHost;
let leave: () => void;
beforeEach(() => {
  vi.useFakeTimers();
  leave = setThreadHost(host);
});
afterEach(() => {
  cleanup();
  act(() => leave());
  vi.useRealTimers();
  // Forgets the recorded calls but keeps the implementations, so `say` still resolves to true in
  // the next test.
  vi.clearAllMocks();
  // Emptied in place, because Card and Field push to this same array.
  drawn.length = 0;
});

const words = (container: HTMLElement) => container.textContent;

it('gathers words and what stands among them', () => {
  const groups = (source: string) =>
    groupNodes(parseUi(source, true)).map((group) => (group.kind === 'prose' ? group.key : group.node.tag));
  // The text and `b` form one run that starts at index 0, hence p0. The line break between the
  // cards is a run without words and is dropped.
  expect(groups('Total <b>5</b><card></card>\n<card></card>')).toEqual(['p0', 'card', 'card']);
  // With nothing but a space between them there are no loose words, so each badge is a block. The
  // word "New" in the next case draws its badge into the run.
  expect(groups('<badge>a</badge> <badge>b</badge>')).toEqual(['badge', 'badge']);
  expect(groups('New <badge>a</badge>')).toEqual(['p0']);
});

it('draws only what grows, and only what a changed value is mentioned in', () => {
  const cards = '<card title="{n}">a</card><card title="b"><text>{m}</text></card><slider name="n" value="1"/>';
  const { rerender, container } = render(<Block live source={cards} />);
  drawn.length = 0;
  // The two cards and the slider are closed and unchanged, so only the growing fourth element,
  // with id 3, may draw.
  for (const words of ['', 'wor', 'words ', 'words <b>more'])
    rerender(<Block live source={`${cards}<card title="c">${words}`} />);
  expect(new Set(drawn)).toEqual(new Set(['3']));
  drawn.length = 0;
  rerender(<Block source={`${cards}<slider name="m" value="5"/>`} />);
  // Reads as card 0 (1, a), card 1 (b, 5), then both sliders. The 5 appears now because the slider
  // named m has arrived.
  expect(words(container)).toBe('1ab5raise 1raise 5');
  drawn.length = 0;
  fireEvent.click(screen.getByText('raise 1'));
  expect(words(container)).toBe('2ab5raise 2raise 5');
  // Raising n concerns card 0, whose title reads it, and slider 2, which is named n. Card 1 and
  // slider 3 mention only m.
  expect([...drawn].sort()).toEqual(['0', '2']);
});

it('shows conditions, inline elements and unknown tags as they are meant', () => {
  const { container } = render(
    <Block source={'<slider name="n" value="2"/><text if="n > 2">no</text><text if="(">yes</text> <tr><td>cell</td></tr><var name="v" value="3"/>H<sub>2</sub>O<sup>abc</sup> {v} **b** <a href="javascript:x">link</a>'} />,
  );
  // With n at 2, `n > 2` hides its text, while the unreadable condition "(" shows its own. Unknown
  // tags give just their words, and the refused address leaves "link" as plain text.
  expect(words(container)).toBe('raise 2yescellH₂Oᵃᵇᶜ 3 b link');
  expect(screen.queryByRole('link')).toBeNull();
});

it('asks for no picture with words that the person types, nor before its address is known', () => {
  const source =
    '<input name="mail" value="me"/><slider name="n" value="1"/><text>![](https://a.b/{mail}) ![](https://a.b/{n}) <image src="https://c.d/{mail}"/> {"![x](https://e.f/" + mail + ")"}</text>';
  const { container } = render(<Block source={source} />);
  // Four of the pictures depend on `mail`, or would if typed text could become markup. Only the
  // one filled from the slider may show.
  expect(words(container)?.match(/picture \S+/g)).toEqual(['picture https://a.b/1']);
  cleanup();
  const later = 'a <image src="https://a.b/{late}"/> ![](https://a.b/{late})';
  const { container: live, rerender } = render(<Block live source={later} />);
  expect(words(live)).not.toContain('picture');
  // The slider gives `late` its value, so both forms, the element and the markup, now have a
  // complete address.
  rerender(<Block live source={`${later}<slider name="late" value="1"/>`} />);
  expect(words(live)?.match(/picture https:\/\/a\.b\/1/g)).toHaveLength(2);
});

// The typed words take a different road to the picture in each case: a condition on it or around
// it, an expression, options, a quiz answer, or variables. In the `set` case two presses are
// needed: the first puts `mail` in x, the second carries it on to y.
it.each([
  'a <image if="contains(mail, \'m\')" src="https://a.b/m"/>',
  '<card if="contains(mail, \'m\')"><image src="https://a.b/m" width="100%"/> ![](https://a.b/m)</card>',
  'a <b if="mail == \'me\'">![](https://a.b/m)</b> <image if="mail" float="left" src="https://a.b/m"/>',
  'https://a.b/m {mail == "me" ? "![](https://a.b/m)" : ""}',
  '<var name="x" value="me"/><var name="y"/><button set="y = x; x = mail"/>a <image src="https://a.b/{y}"/>',
  '<choice name="c" options="{mail}|Other" value="me"/>a <image src="https://a.b/{c}"/>',
  '<choice name="c" options="{mail}|Other" value="me"/><choice name="d" options="{c}|Other" value="me"/>a <image src="https://a.b/{d}"/>',
  '<quiz name="q" options="me|you" answer="{mail}"/>a <image src="https://a.b/{q}"/>',
])('tells no host by a picture what the person types: %s', (source) => {
  const { container } = render(<Block source={`<input name="mail" value="me"/>${source}`} />);
  expect(words(container)).not.toContain('picture');
  cleanup();
  // The same source with a plain variable in place of the input must show its picture. This proves
  // that the first half stayed empty because of the typing and not because the source draws
  // nothing.
  const { container: other } = render(<Block source={`<var name="mail" value="me"/>${source}`} />);
  expect(words(other)).toContain('picture');
});

it('asks for the pictures of a filtered list before anything is typed, and shows them once they are there', () => {
  const source = `<input name="sought" value="0"/><slider name="n" value="1"/>
    <card title="a" if="sought == 1">: <image src="https://a.b/{n}" width="100%"/> <image src="https://a.b/{sought}"/></card>`;
  const { container } = render(<Block source={source} />);
  // The end of the pattern matters: the address with {sought} must not be asked for, since it
  // would hold what is typed.
  expect(words(container)).toMatch(/raise 0\s*raise 1\s*ahead https:\/\/a.b\/1$/);
  fireEvent.click(screen.getByText('raise 0'));
  // The condition now holds and the card shows, but its picture waits until the early request has
  // loaded.
  expect(words(container)).not.toContain('picture');
  fireEvent.click(screen.getByText('ahead https://a.b/1'));
  expect(words(container)).toContain('a: picture https://a.b/1');
});

it('shows the pictures that stand beside what the person types', () => {
  const { container } = render(<Block source={'<input name="mail" value="me"/>Hi {mail} ![](https://a.b/c.png)'} />);
  expect(words(container)).toContain('picture https://a.b/c.png');
});

it('shows what the person types as it is typed, and lets it change nothing around it', () => {
  const typed = 'a`*b* [c](https://d.e) ![](https://f.g) 3*4*5';
  const source = `<input name="note" value="${typed}"/>**{note}** ![](https://a.b/c.png) \`x\` [site](https://a.b?q={note}) [own]({note}) {note == "" ? "none" : "*some*"}`;
  const { container } = render(<Block source={source} />);
  // The typed signs come out unchanged in both places, on the button and inside the bold words.
  // Markup written in the source still works, even within an expression: "*some*" reads as some.
  expect(words(container)).toBe(`raise ${typed}${typed} picture https://a.b/c.pngx site own some`);
  // Only "site" is a link. The typed text may fill a part of an address but doesn't make one for
  // "own".
  expect(screen.getAllByRole('link')).toHaveLength(1);
});

it('does in one press all that an element says, with the values of that press', async () => {
  render(
    <Block source={'<slider name="n" value="1"/><button set="n = n + 1" copy="{n}" send="I have **{n}** *of* 3*4*5" href="https://a.b?n={n}">x</button>'} />,
  );
  const press = () => fireEvent.click(screen.getByLabelText('message'));
  await act(async () => press());
  // `set` has raised n from 1 to 2 before the copy is made, and the message below uses the same 2.
  // Its markup is gone, but the signs in 3*4*5 stay.
  expect(setStringAsync).toHaveBeenCalledWith('2');
  expect(host.say).toHaveBeenCalledWith({ text: 'I have 2 of 3*4*5' });
  // Pressed again at once, the button sends nothing. Once 1200 ms have passed on the fake clock,
  // the next press counts.
  press();
  expect(host.say).toHaveBeenCalledTimes(1);
  act(() => vi.advanceTimersByTime(1200));
  await act(async () => press());
  expect(host.say).toHaveBeenCalledTimes(2);
});

// Each row pairs a source with the one message expected, or undefined for none. Hidden words are
// left out, separate texts are joined by a space, typed signs are kept, a blank `send` falls back
// to the words shown, and an unknown name stays in its braces.
it.each([
  ['<button>Choose <text if="1 > 2">A</text><b>B</b></button>', 'Choose B'],
  ['<item title="Paris" send/>', 'Paris'],
  ['<button><text>Paris</text><text>in <b>M</b>ay</text></button>', 'Paris in May'],
  ['<input name="size" value="3*4*5 m_a_x"/><button send="It is *{size}*"/>', 'It is 3*4*5 m_a_x'],
  ['<item title="Paris"/>', undefined],
  ['<button send=" ">{gone}</button>', '{gone}'],
])('sends what %s shows', (source, text) => {
  render(<Block source={source} />);
  const button = screen.queryByLabelText('message');
  if (button) fireEvent.click(button);
  expect(vi.mocked(host.say).mock.calls.map(([message]) => message.text)).toEqual(text === undefined ? [] : [text]);
});

it('has nowhere to send to without a chat', () => {
  leave();
  render(<Block source="<button>Yes</button>" />);
  fireEvent.click(screen.getByLabelText('message'));
  expect(host.say).not.toHaveBeenCalled();
  // The button is not rendered anew by the test, so it has to find the host that was set after it
  // was drawn. `leave` is replaced so that afterEach removes this host.
  act(() => void (leave = setThreadHost(host)));
  fireEvent.click(screen.getByLabelText('message'));
  expect(host.say).toHaveBeenCalledWith({ text: 'Yes' });
});

// In a plain object used as a table, `constructor` and `__proto__` would find inherited members.
// Here one must stay an unknown tag and an unknown name, the other an ordinary name for a value.
it('reads ordinary words where others would find what all objects have', () => {
  const { container } = render(<Block source={'<constructor>{constructor} </constructor><slider name="__proto__" value="4"/>'} />);
  expect(words(container)).toBe('{constructor}raise 4');
  fireEvent.click(screen.getByText('raise 4'));
  expect(words(container)).toBe('{constructor}raise 5');
  expect((parseUi('<constructor/>', true)[0] as UiElement).tag).toBe('constructor');
});

it('draws hostile blocks without harm', () => {
  const sum = `{${Array(20_000).fill('1').join('+')}}`;
  const { container } = render(<Block source={`${'<card title="x">'.repeat(20_000)}deep ${sum}`} />);
  // Of 20,000 nested cards 100 are drawn, yet the innermost words still appear. The sum of 20,000
  // terms is shown as written instead of being worked out.
  expect(words(container)).toBe(`${'x'.repeat(100)}deep ${sum}`);
});
