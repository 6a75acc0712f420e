import { useLayoutEffect, useRef, useState, type ReactNode, type SyntheticEvent } from 'react';
import { createPortal } from 'react-dom';

import { notePage } from '../overlays-on-top.web';
import { useSteadyCallback } from '../steady-callback';
import { makeDialog, showDialog, type DialogKeys } from './modal-dialog';

interface DialogLayerProps {
  children?: ReactNode;
  onBack: () => void;
  keys?: DialogKeys;
  /** Without it the content is still seen, on its way out, while the page below can be used again. */
  isOpen?: boolean;
  /** The person stays there for a while, and a call that is on stays at hand. */
  isPage?: boolean;
}

/** Draws its content in a modal dialog of the browser, over all else. */
export function DialogLayer({ children, onBack, keys, isOpen = true, isPage = false }: DialogLayerProps) {
  const [dialog] = useState(makeDialog);
  const back = useSteadyCallback(onBack);
  const hide = useRef<() => void>(undefined);
  useLayoutEffect(() => {
    hide.current?.();
    // Not when the effect is undone: React would then give the focus back to the dialog, as long as that is in the page.
    hide.current = isOpen ? showDialog(dialog, () => back(), keys) : undefined;
  }, [back, dialog, isOpen, keys]);
  useLayoutEffect(() => (isPage ? notePage(dialog) : undefined), [dialog, isPage]);
  useLayoutEffect(
    () => () => {
      hide.current?.();
      hide.current = undefined;
      dialog.remove();
    },
    [dialog],
  );
  return createPortal(
    <div style={{ display: 'contents' }} {...apart}>
      {children}
    </div>,
    dialog,
  );
}

/**
 * React tells events also to what the layer was opened from, where a press would be another press. Not a key that is let go:
 * it may end the press that opened the layer.
 */
const stop = (event: SyntheticEvent) => event.stopPropagation();
const apart = {
  onClick: stop,
  onKeyDown: stop,
  onPointerDown: stop,
  onPointerMove: stop,
  onPointerUp: stop,
  onWheel: stop,
};
