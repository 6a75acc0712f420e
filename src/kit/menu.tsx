/*
 * Draws a button suited to its slot and, once opened, a sheet with the choices. Inside another
 * menu's sheet there is no button: the choices are put straight into that sheet under a heading.
 * The open state lives in MenuButton, and the sheet gets a close function from it. A chosen row
 * closes the sheet first and acts after it is gone.
 */
import { useState, type ReactNode } from 'react';
import { Pressable } from 'react-native';

import { useColors } from '@/foundation/theme/theme';
import { menuRequest } from '@/platform/menu-request';

import { BarControl } from './bar-control';
import { Dressed } from './dressed';
import { useEnv } from './environment';
import { BODY_FONT } from './fonts';
import { glyphOf } from './glyphs';
import { LabelText } from './label-text';
import { MenuNote, MenuSheetFrame } from './menu-sheet';
import type { Modifiers } from './modifiers';
import { PlainContent, useSlot } from './place';
import { DISABLED_OPACITY, PRESSED_OPACITY } from './press-look';
import { RowChrome, SectionCard } from './row';
import { useParsed } from './use-parsed';

interface MenuProps {
  label: ReactNode;
  /** Heads the sheet, in place of the label. */
  title?: string;
  /** The name of a symbol, drawn in the bar of a page. */
  systemImage?: string;
  /** What a press does; the menu then opens by a long one. */
  onPrimaryAction?: () => void;
  children?: ReactNode;
  modifiers?: Modifiers;
}

/** A button that opens a sheet of choices. In it, components draw themselves as lines to choose. */
export function Menu(props: MenuProps) {
  const { label, children, modifiers } = props;
  const slot = useSlot();
  const named = useParsed(modifiers).a11y.label;
  // Settled here, before any state is made, so a nested menu never has a sheet of its own.
  if (slot !== 'menu') return <MenuButton {...props} />;
  const title = typeof label === 'string' ? label : named;
  return (
    <>
      {title ? <MenuNote>{title}</MenuNote> : null}
      {children}
    </>
  );
}

function MenuButton({ label, title: heading, systemImage, onPrimaryAction, children, modifiers }: MenuProps) {
  const [isOpen, setIsOpen] = useState(false);
  // Both functions are made once and stay the same between drawings; the sheet's memoised context
  // depends on close.
  const [{ open, close }] = useState(() => ({ open: () => setIsOpen(true), close: () => setIsOpen(false) }));
  const slot = useSlot();
  const around = useEnv();
  const { foreground } = useColors();
  const parsed = useParsed(modifiers);
  const { env, a11y } = parsed;

  // The menu's own modifier wins even when it is false, so it can enable a menu in disabled
  // surroundings.
  const disabled = env?.disabled ?? around.disabled;
  const color = around.tint ?? foreground;
  const title = typeof label === 'string' ? label : a11y.label;
  // Screen readers get the accessibility label first, while the sheet's title prefers the visible
  // words. A label made of components gives no words, so both then rest on the accessibility
  // label.
  const name = a11y.label ?? title;
  // With a primary action, a press does that and a long press opens the menu. Without one, a press
  // opens it and longPress stays undefined.
  const press = onPrimaryAction ?? open;
  const longPress = onPrimaryAction && open;
  const face = <LabelText label={label} env={env} ink={color} lines={1} />;

  const button = () => {
    if (slot === 'toolbar') {
      return (
        <BarControl
          label={name}
          glyph={glyphOf(systemImage)}
          color={color}
          disabled={disabled}
          onPress={press}
          onLongPress={longPress}
        >
          <LabelText label={label} env={{ font: { ...(around.font ?? BODY_FONT), weight: '600' } }} ink={color} />
        </BarControl>
      );
    }
    // In a section the row is returned bare; directly in a form it needs a card of its own.
    if (slot === 'section' || slot === 'form') {
      const row = (
        <RowChrome parsed={parsed} onPress={press} onLongPress={longPress} disabled={disabled} label={name}>
          {face}
        </RowChrome>
      );
      return slot === 'form' ? <SectionCard>{row}</SectionCard> : row;
    }
    // Elsewhere it is a plain button. Spreading an undefined longPress adds no props, so the
    // request for a menu is only hooked up beside a primary action.
    return (
      <Dressed parsed={parsed} named>
        {(style) => (
          <Pressable
            {...(longPress && menuRequest(longPress))}
            role="button"
            aria-label={name}
            aria-disabled={disabled}
            disabled={disabled}
            onPress={press}
            style={({ pressed }) => [
              pressed && { opacity: PRESSED_OPACITY },
              disabled && { opacity: DISABLED_OPACITY },
              style,
            ]}
          >
            <PlainContent>{face}</PlainContent>
          </Pressable>
        )}
      </Dressed>
    );
  };

  // The sheet is a sibling of the button and is mounted only while open, so the choices are made
  // anew at each opening.
  return (
    <>
      {button()}
      {isOpen && (
        <MenuSheetFrame title={heading ?? title} onClose={close}>
          {children}
        </MenuSheetFrame>
      )}
    </>
  );
}
