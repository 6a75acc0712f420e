import { useEffectEvent, useLayoutEffect, useState, type ReactNode, type SyntheticEvent } from 'react';
import { createPortal } from 'react-dom';

import { makeDialog, showDialog, type DialogKeys } from './modal-dialog';

interface DialogLayerProps {
  children?: ReactNode;
  onBack: () => void;
  keys?: DialogKeys;
  /** Without it the content is still seen, on its way out, while the page below can be used again. */
  isOpen?: boolean;
}

/** Draws its content in a modal dialog of the browser, over all else. */
export function DialogLayer({ children, onBack, keys, isOpen = true }: DialogLayerProps) {
  const [dialog] = useState(makeDialog);
  const back = useEffectEvent(onBack);
  useLayoutEffect(() => () => dialog.remove(), [dialog]);
  useLayoutEffect(() => (isOpen ? showDialog(dialog, () => back(), keys) : undefined), [dialog, isOpen, keys]);
  return createPortal(
    <div style={{ display: 'contents' }} {...apart}>
      {children}
    </div>,
    dialog,
  );
}

/** React tells events also to what the layer was opened from, where a press would be another press. */
const stop = (event: SyntheticEvent) => event.stopPropagation();
const apart = {
  onClick: stop,
  onKeyDown: stop,
  onKeyUp: stop,
  onPointerDown: stop,
  onPointerMove: stop,
  onPointerUp: stop,
  onWheel: stop,
};
