import IconDots from '@tabler/icons-react-native/IconDots';
import { memo, useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';

import { MenuSheet } from '@/controls/menu/menu-sheet';
import { Icon } from '@/foundation/icon';

import { useLibraryHost } from '../host';
import type { LibraryItem } from '../item';
import { itemMenu } from '../menu-choices';

/** The side of what stands at an item's end. */
export const END_MARK = 36;

/** Opens what can be done with an item. */
export const ItemMenu = memo(function ItemMenu({ item }: { item: LibraryItem }) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <Pressable
        role="button"
        aria-label={`More for ${item.name}`}
        hitSlop={4}
        onPress={() => setIsOpen(true)}
        style={({ pressed }) => [styles.button, pressed && styles.held]}
      >
        <Icon sf="ellipsis" fallback={IconDots} size={17} ink="foregroundMuted" />
      </Pressable>
      {isOpen && <Choices item={item} onClose={() => setIsOpen(false)} />}
    </>
  );
});

function Choices({ item, onClose }: { item: LibraryItem; onClose: () => void }) {
  return <MenuSheet title={item.name} items={itemMenu(item, useLibraryHost())} onClose={onClose} />;
}

const styles = StyleSheet.create({
  button: { width: END_MARK, height: END_MARK, alignItems: 'center', justifyContent: 'center' },
  held: { opacity: 0.5 },
});
