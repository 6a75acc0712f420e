import { act, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { beforeEach, expect, it, vi } from 'vitest';

import type { MenuItem } from './menu-row';
import { MenuSheet } from './menu-sheet';

const happened: string[] = [];
const note = (what: string) => () => void happened.push(what);

const items: readonly MenuItem[] = [
  { key: 'rename', label: 'Rename', onPress: note('rename') },
  { key: 'move', label: 'Move', children: [{ key: 'hikes', label: 'Hikes', onPress: note('hikes') }] },
  { key: 'delete', label: 'Delete', disabled: true, destructive: true, onPress: note('delete') },
  { key: 'bare', label: 'Bare' },
];

const menu = (rows = items) => (
  <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
    <MenuSheet title="Thread" items={rows} onClose={note('closed')} />
  </SafeAreaInsetsContext>
);
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const pressKey = (key: string) => fireEvent.keyDown(document.activeElement ?? document.body, { key });

beforeEach(() => void happened.splice(0));

it('closes before it acts', async () => {
  render(menu());
  press('Delete');
  press('Bare');
  press('Rename');
  expect(happened).toEqual(['closed', 'closed']);
  await vi.waitFor(() => expect(happened).toEqual(['closed', 'closed', 'rename']));
});

it('walks into a submenu and back', async () => {
  render(menu());
  press('Move');
  expect(screen.queryByText('Thread')).toBeNull();
  expect(screen.queryByText('Rename')).toBeNull();
  press('Back');
  expect(screen.getByText('Thread')).toBeTruthy();

  press('Move');
  press('Hikes');
  await vi.waitFor(() => expect(happened).toEqual(['closed', 'hikes']));
});

it('takes the back request as a step up, and only then as a wish to close', () => {
  render(menu());
  press('Move');
  act(() => void pressKey('Escape'));
  expect(screen.getByText('Rename')).toBeTruthy();
  expect(happened).toEqual([]);
  act(() => void pressKey('Escape'));
  expect(happened).toEqual(['closed']);
});

it('leaves a submenu whose row has gone', () => {
  const { rerender } = render(menu());
  press('Move');
  rerender(menu(items.filter(({ key }) => key !== 'move')));
  expect(screen.getByText('Rename')).toBeTruthy();
});

it('tells the chosen row, and says nothing of the kind about others', () => {
  render(menu([{ key: 'a', label: 'Rename' }, { key: 'b', label: 'Hikes', checked: true }, { key: 'c', label: 'Bread', checked: false }]));
  const toldOf = (name: string) => {
    const row = screen.getByRole('button', { name });
    return ['aria-selected', 'aria-pressed', 'aria-checked'].map((state) => row.getAttribute(state));
  };
  expect(['Rename', 'Hikes', 'Bread'].map(toldOf)).toEqual([
    [null, null, null],
    [null, 'true', null],
    [null, 'false', null],
  ]);
});
