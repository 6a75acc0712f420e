import IconDots from '@tabler/icons-react-native/IconDots';
import { createContext, memo, useContext, useState, type ReactNode } from 'react';
import { Pressable, StyleSheet } from 'react-native';

import { keyOf } from '@/attachments/library-api';
import { MenuSheet } from '@/controls/menu/menu-sheet';
import { Icon } from '@/foundation/icon';

import { useLibraryHost } from '../host';
import type { LibraryItem } from '../item';
import { itemMenu } from '../menu-choices';

/** The side of what stands at an item's end. */
export const END_MARK = 36;

const OpenMenuContext = createContext((_: string) => {});

/** Around a list, which has the open menu: its item is drawn anew where it moves to as others arrive. */
export function ItemMenus({ items, children }: { items: readonly LibraryItem[]; children: ReactNode }) {
  const [open, setOpen] = useState<string | null>(null);
  const item = open !== null && items.find((one) => keyOf(one) === open);
  return (
    <OpenMenuContext value={setOpen}>
      {children}
      {item && <Choices item={item} onClose={() => setOpen(null)} />}
    </OpenMenuContext>
  );
}

/** Opens what can be done with an item. */
export const ItemMenu = memo(function ItemMenu({ item }: { item: LibraryItem }) {
  const open = useContext(OpenMenuContext);
  return (
    <Pressable
      role="button"
      aria-label={`More for ${item.name}`}
      hitSlop={4}
      onPress={() => open(keyOf(item))}
      style={({ pressed }) => [styles.button, pressed && styles.held]}
    >
      <Icon sf="ellipsis" fallback={IconDots} size={17} ink="foregroundMuted" />
    </Pressable>
  );
});

function Choices({ item, onClose }: { item: LibraryItem; onClose: () => void }) {
  return <MenuSheet title={item.name} items={itemMenu(item, useLibraryHost())} onClose={onClose} />;
}

const styles = StyleSheet.create({
  button: { width: END_MARK, height: END_MARK, alignItems: 'center', justifyContent: 'center' },
  held: { opacity: 0.5 },
});
