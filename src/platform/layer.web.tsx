import { DialogLayer } from './dialog-layer';
import type { Layer as phone } from './layer';
import { menuKeys } from './menu-keys';

/** Menus lie on it, so the arrow keys walk through what can be pressed. */
export const Layer = ((props) => <DialogLayer {...props} keys={menuKeys} />) satisfies typeof phone;
