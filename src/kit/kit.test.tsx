/*
 * Renders the kit's components into a DOM and finds them by role and accessible name. Handlers
 * write to one shared log, and the tests compare all of it in order, so an extra or repeated call
 * fails them too. Most tests never pass a reported value back, so a control keeps the value it was
 * first given.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { useEffect, type ReactNode } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { beforeEach, expect, it, vi } from 'vitest';

import { Button } from './button';
import { Form } from './form';
import { LazyVStack } from './lazy-stack';
import { Menu } from './menu';
import { accessibilityLabel, disabled, onAppear, pickerStyle, tag } from './modifiers';
import { createNativeState } from './native-state';
import { NavigationDestination, NavigationStack } from './navigation-stack';
import { NavigationLink } from './navigation-link';
import { NearEndContext } from './page-scroll';
import { Picker } from './picker';
import { Section } from './section';
import { Slider } from './slider';
import { Text } from './text';
import { TextField } from './text-field';
import { Toggle } from './toggle';
import { Toolbar, ToolbarItem } from './toolbar';

// Stands in for the router with a plain effect, which runs on mount and again when the callback is
// a new one.
vi.mock('expo-router', () => ({ useFocusEffect: (effect: () => void) => useEffect(effect, [effect]) }));

const happened: unknown[] = [];
const note = (what: unknown) => void happened.push(what);
// Empties the same array in place, since note and the tests all hold on to it.
beforeEach(() => void happened.splice(0));

const Phone = ({ children }: { children: ReactNode }) => (
  <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>{children}</SafeAreaInsetsContext>
);
const show = (children: ReactNode) => render(children, { wrapper: Phone });
const form = (children: ReactNode) => (
  <Form>
    <Section>{children}</Section>
  </Form>
);
const press = (name: string, role = 'button') => fireEvent.click(screen.getByRole(role, { name }));

it('draws a field anew for a letter, and no other row', () => {
  const Row = ({ label }: { label: string }) => {
    note(label);
    return <Text>{label}</Text>;
  };
  // Made outside the tree, so that the test can also set it from code.
  const text = createNativeState('');
  show(
    form(
      <>
        <Row label="above" />
        <TextField text={text} placeholder="Name" onTextChange={note} />
        <Row label="below" />
      </>,
    ),
  );
  // Forgets the labels noted by the first drawing; a row drawn again would now show up.
  happened.splice(0);
  fireEvent.change(screen.getByRole('textbox', { name: 'Name' }), { target: { value: 'A' } });
  expect(happened).toEqual(['A']);
  act(() => text.set('Ada'));
  expect(screen.getByRole('textbox', { name: 'Name' })).toHaveProperty('value', 'Ada');
  // Text set from code reaches the field, but isn't told to onTextChange, and the rows around stay
  // as they were.
  expect(happened).toEqual(['A']);
});

it('flips a switch once, wherever its row is pressed', () => {
  show(form(<Toggle label="Memory" isOn onIsOnChange={note} />));
  const row = screen.getByRole('switch', { name: 'Memory' });
  expect(row.getAttribute('aria-checked')).toBe('true');
  // The drawn switch is the last thing in the row.
  fireEvent.click([...row.querySelectorAll('*')].at(-1)!);
  fireEvent.click(screen.getByText('Memory'));
  // Both presses say false because isOn is still true. A press handled by the switch and by its
  // row as well would leave more than two entries.
  expect(happened).toEqual([false, false]);
});

it('does what was chosen in a menu once the menu is gone', async () => {
  show(
    <Menu label="More" title="Notes">
      <Section>
        <Button label="Rename" onPress={() => note(screen.queryByRole('button', { name: 'Rename' }))} />
      </Section>
      <Button label="Delete" modifiers={[disabled()]} onPress={() => note('deleted')} />
    </Menu>,
  );
  press('More');
  screen.getByText('Notes');
  press('Delete');
  press('Rename');
  // The action looks for its own button and notes null, so the sheet was gone by the time it ran.
  // The wait is needed because the sheet puts the action off until then. The disabled row adds
  // nothing.
  await vi.waitFor(() => expect(happened).toEqual([null]));
});

/**
 * In JSX the dollar sign is plain text before the number, so the words are "$25" while the tag is
 * the number 25.
 */
const SIZES = [25, 50, 100].map((size) => (
  <Text key={size} modifiers={[tag(size)]}>
    ${size}
  </Text>
));

it('tells only of another choice, with its value and not its words', async () => {
  show(
    form(
      <Picker label="Amount" selection={25} onSelectionChange={note}>
        <Text>No option</Text>
        {SIZES}
      </Picker>,
    ),
  );
  // The button's name joins the label and the words of the chosen option.
  press('Amount, $25');
  // This option has no tag, and so isn't offered.
  expect(screen.queryByText('No option')).toBeNull();
  press('$25');
  press('Amount, $25');
  press('$100');
  // The first choice, 25, was already selected and left no entry; only 100 is told.
  await vi.waitFor(() => expect(happened).toEqual([100]));

  show(
    <Picker label="Side by side" selection={25} onSelectionChange={note} modifiers={[pickerStyle('segmented')]}>
      {SIZES}
    </Picker>,
  );
  press('$25', 'radio');
  press('$50', 'radio');
  // Segments tell at once, with no sheet to wait for. The 100 is left from the first half of the
  // test.
  expect(happened).toEqual([100, 50]);
});

it('marks the chosen segment before anything is measured', () => {
  show(
    <Picker label="Side by side" selection={50} modifiers={[pickerStyle('segmented')]}>
      {SIZES}
    </Picker>,
  );
  // Only the middle segment is chosen, so its ground must differ while the outer two match.
  const grounds = screen.getAllByRole('radio').map((segment) => getComputedStyle(segment).backgroundColor);
  expect(grounds[1]).not.toBe(grounds[0]);
  expect(grounds[2]).toBe(grounds[0]);
});

it('keeps a slider within its range, also by keys', () => {
  show(<Slider value={21} min={5} max={25} step={10} onValueChange={note} modifiers={[accessibilityLabel('Size')]} />);
  const slider = screen.getByRole('slider', { name: 'Size' });
  for (const key of ['ArrowRight', 'ArrowLeft', 'End', 'Home']) fireEvent.keyDown(slider, { key });
  // Each key starts from 21 again. Right would give 31 and is held at 25; left is expected at 10,
  // not at the plain difference of 11; End and Home give the two bounds.
  expect(happened).toEqual([25, 10, 25, 5]);
});

it('draws a long list as the reader nears its end', async () => {
  const listeners = new Set<() => void>();
  // Plays the part of a scrolling page: it takes a listener and returns the way to remove it,
  // which the list's effect uses for cleanup.
  const follow = (listener: () => void) => {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  };
  const nearEnd = () => act(async () => listeners.forEach((tell) => tell()));
  const list = (
    <LazyVStack.ForEach data={Array.from({ length: 100 }, (_, index) => `Row ${index}`)} keyExtractor={(row) => row}>
      {({ item }) => <Text>{item}</Text>}
    </LazyVStack.ForEach>
  );
  const rows = () => screen.getAllByText(/^Row/).length;

  const { unmount } = show(<NearEndContext value={follow}>{list}</NearEndContext>);
  expect(rows()).toBe(40);
  await nearEnd();
  // Rows come five a frame, so going from 40 to 80 takes eight steps and has to be waited for.
  await vi.waitFor(() => expect(rows()).toBe(80));
  await nearEnd();
  // The count of shown rows aims for 120 here, but the pages end with the data at 100.
  await vi.waitFor(() => expect(rows()).toBe(100));
  unmount();
  show(list);
  // With no page to follow, the list draws everything at once.
  expect(rows()).toBe(100);
});

it('tells once that something has come into view', () => {
  const card = (words: string) => <Text modifiers={[onAppear(() => note(words))]}>{words}</Text>;
  const { rerender } = show(card('first'));
  rerender(card('second'));
  // The second drawing brings a new callback to a component that is already mounted, so it isn't
  // called.
  expect(happened).toEqual(['first']);
});

it('asks for other pages, and lets nobody write in a covered one', () => {
  // The path belongs to the caller: a press only asks for another one, and no page changes until
  // the test renders it.
  const stack = (path: string[]) => (
    <NavigationStack path={path} onPathChange={note}>
      <Toolbar>
        <TextField placeholder="Search" />
        <NavigationLink value="billing">
          <Text>Billing</Text>
        </NavigationLink>
        <ToolbarItem>
          <Button label="Add" onPress={() => note('added')} />
        </ToolbarItem>
      </Toolbar>
      <NavigationDestination value="billing">
        <TextField placeholder="Code" autoFocus />
      </NavigationDestination>
    </NavigationStack>
  );
  const { rerender } = show(stack([]));
  expect(screen.queryByRole('button', { name: 'Back' })).toBeNull();
  press('Add');
  screen.getByRole('textbox', { name: 'Search' }).focus();
  press('Billing');
  expect(happened).toEqual(['added', ['billing']]);

  // Puts the focus in the page about to be covered, to see it move on to the new page's field.
  screen.getByRole('textbox', { name: 'Search' }).focus();
  rerender(stack(['billing']));
  // It is still coming in.
  expect(document.activeElement).toBe(screen.getByLabelText('Code'));
  fireEvent.click(screen.getByLabelText('Back'));
  // Back asks for the path without its last entry, here an empty one.
  expect(happened.at(-1)).toEqual([]);
});
