/*
 * Gives a row a button that opens a menu sheet, and shares its sizes and styles with rows that
 * draw buttons of their own. Whether the sheet is open is the button's own state. The sheet is
 * mounted only while open, so each opening starts with a new one.
 */
import IconDots from '@tabler/icons-react-native/IconDots';
import { useState } from 'react';
import { Pressable } from 'react-native';

import type { MenuItem } from '@/controls/menu/menu-row';
import { MenuSheet } from '@/controls/menu/menu-sheet';
import { Icon, type IconPair } from '@/foundation/icon';

/** The side of the button. */
export const MENU_BUTTON = 32;
/**
 * Leaves (32 - 16) / 2 = 8 around the glyph. Rows that align the glyph with their edge have to
 * subtract this.
 */
export const MENU_GLYPH = 16;

const DOTS: IconPair = { sf: 'ellipsis', fallback: IconDots };

interface Props {
  items: readonly MenuItem[];
  /** Read out by assistive technology. */
  label: string;
  /** Of the menu. */
  title?: string;
  icon?: IconPair;
  /** Of the glyph. */
  size?: number;
}

/** The dots at the end of a row. */
export function MenuButton({ items, label, title = '', icon = DOTS, size = MENU_GLYPH }: Props) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <Pressable
        role="button"
        aria-label={label}
        onPress={() => setIsOpen(true)}
        style={({ pressed }) => [square, pressed && dimmed]}
      >
        <Icon {...icon} size={size} weight="semibold" ink="foregroundMuted" />
      </Pressable>
      {isOpen && <MenuSheet title={title} items={items} onClose={() => setIsOpen(false)} />}
    </>
  );
}

/**
 * `as const` keeps `'center'` a literal type, since a plain string would not fit a style.
 */
export const square = {
  width: MENU_BUTTON,
  height: MENU_BUTTON,
  borderRadius: MENU_BUTTON / 2,
  alignItems: 'center',
  justifyContent: 'center',
} as const;
export const dimmed = { opacity: 0.5 };
