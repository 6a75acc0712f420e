import { useState, type ReactNode } from 'react';

import type { MenuItem } from '@/controls/menu/menu-row';
import { MenuSheet } from '@/controls/menu/menu-sheet';
import { hold } from '@/foundation/haptics';

interface Props {
  title: string;
  items: readonly MenuItem[] | (() => readonly MenuItem[]);
  /** Draws what the menu belongs to, which opens it with a long press. */
  children: (host: { onLongPress: () => void }) => ReactNode;
}

/** Lets a long press on something open its menu. */
export function SheetContextMenu({ title, items, children }: Props) {
  const [isOpen, setIsOpen] = useState(false);
  const onLongPress = () => {
    hold();
    setIsOpen(true);
  };
  return (
    <>
      {children({ onLongPress })}
      {isOpen && (
        <MenuSheet
          title={title}
          items={typeof items === 'function' ? items() : items}
          onClose={() => setIsOpen(false)}
        />
      )}
    </>
  );
}
