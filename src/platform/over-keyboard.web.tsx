import type * as phone from './over-keyboard';
import { DialogLayer } from './page/dialog-layer';
import { menuKeys } from './page/menu-keys';

/** A browser makes room for the keyboard, so nothing lies over that. */
export const OverKeyboard = (({ children, isOpen, onBack }) => (
  <DialogLayer isOpen={isOpen} onBack={onBack} keys={menuKeys}>
    {children}
  </DialogLayer>
)) satisfies typeof phone.OverKeyboard;

export const LAYER_HAS_FIELDS = true satisfies typeof phone.LAYER_HAS_FIELDS;

export const LAYER_BLOCKS_KEYBOARD = false satisfies typeof phone.LAYER_BLOCKS_KEYBOARD;
