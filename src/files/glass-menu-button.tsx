/*
 * Pairs a glass button with a menu sheet: a plain press runs the caller's action, and the button's
 * menu gesture opens the sheet.
 */
import { useState } from 'react';

import { GlassButton } from '@/controls/glass-button';
import type { MenuItem } from '@/controls/menu/menu-row';
import { MenuSheet } from '@/controls/menu/menu-sheet';
import { hold } from '@/foundation/haptics';
import type { IconPair } from '@/foundation/icon';

interface Props {
  icon: IconPair;
  label: string;
  onPress: () => void;
  /** Opened by a long press or a right click. */
  items: readonly MenuItem[];
  /** Stands above them. */
  title?: string;
  shown?: boolean;
}

/** The round button in a card's corner. */
export function GlassMenuButton({ icon, label, onPress, items, title = '', shown = true }: Props) {
  const [isOpen, setIsOpen] = useState(false);
  // Plays the haptic itself, as the button's own is turned off below.
  const open = () => {
    hold();
    setIsOpen(true);
  };
  // Without items there is no menu handler, so an empty sheet can't open. The sheet is mounted
  // only while open and so starts afresh each time.
  return (
    <>
      <GlassButton
        icon={icon}
        label={label}
        haptic={false}
        shown={shown}
        onPress={onPress}
        onMenu={items.length > 0 ? open : undefined}
      />
      {isOpen && <MenuSheet title={title} items={items} onClose={() => setIsOpen(false)} />}
    </>
  );
}
