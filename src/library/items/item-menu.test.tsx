/*
 * Checks that an open menu belongs to the list around the buttons: it outlives the button that
 * opened it, but not its item.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { expect, it, vi } from 'vitest';

import type { LibraryItem } from '../item';
import { ItemMenu, ItemMenus } from './item-menu';

vi.mock('../host', () => ({ useLibraryHost: () => ({}) }));
vi.mock('../menu-choices', () => ({ itemMenu: ({ name }: LibraryItem) => [{ key: 'rename', label: `Rename ${name}` }] }));

it('an open menu stays while its item moves to another column, and goes with the item', () => {
  const item = { kind: 'page', id: 'a', name: 'Ferries' } as LibraryItem;
  // A new key makes React drop the old button and mount another, as a move between columns does.
  const list = (column: string, items: LibraryItem[]) => (
    <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
      <ItemMenus items={items}>
        <ItemMenu key={column} item={item} />
      </ItemMenus>
    </SafeAreaInsetsContext>
  );
  const { rerender } = render(list('left', [item]));
  fireEvent.click(screen.getByRole('button', { name: 'More for Ferries' }));
  rerender(list('right', [item]));
  // Throws when the text isn't there, so it needs no expect.
  screen.getByText('Rename Ferries');
  rerender(list('right', []));
  expect(screen.queryByText('Rename Ferries')).toBeNull();
});
