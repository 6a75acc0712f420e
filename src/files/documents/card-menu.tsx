import { useState, type ReactNode } from 'react';

import type { MenuItem } from '@/controls/menu/menu-row';
import { MenuSheet } from '@/controls/menu/menu-sheet';
import { hold } from '@/foundation/haptics';
import { menuRequest } from '@/platform/menu-request';

interface Props {
  items: readonly MenuItem[];
  enabled: boolean;
  /** Draws the card and spreads these handlers onto its pressable; there are none while the card has no menu. */
  children: (asks: Partial<ReturnType<typeof menuRequest>>) => ReactNode;
}

/** Gives a card a menu that opens with a long press. */
export function CardMenu({ items, enabled, children }: Props) {
  const [isOpen, setIsOpen] = useState(false);
  const open = () => {
    hold();
    setIsOpen(true);
  };
  return (
    <>
      {children(enabled && items.length > 0 ? menuRequest(open) : {})}
      {isOpen && <MenuSheet title="" items={items} onClose={() => setIsOpen(false)} />}
    </>
  );
}
