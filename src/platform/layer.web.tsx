import { useEffect } from 'react';

import type * as phone from './layer';
import { DialogLayer } from './page/dialog-layer';
import { menuKeys } from './page/menu-keys';
import { useSteadyCallback } from './steady-callback';

/** Menus lie on it, so the arrow keys walk through what can be pressed. */
export const Layer = (({ onShow, ...props }) => {
  const show = useSteadyCallback(() => onShow?.());
  useEffect(() => show(), [show]);
  return <DialogLayer {...props} keys={menuKeys} />;
}) satisfies typeof phone.Layer;

/** By then the focus is back where it was, and goes along with what the choice changes there. */
export const afterLayer = ((act) => void setTimeout(act)) satisfies typeof phone.afterLayer;
