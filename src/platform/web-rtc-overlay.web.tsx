import { useLayoutEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { StyleSheet, View } from 'react-native';

import { placeOverlay } from './overlays-on-top.web';
import { keepScrolled } from './page/keep-scrolled';
import { coverDialogs } from './page/modal-dialog';
import type { CallOverlay as phone } from './web-rtc-overlay';

/** Dialogs of the browser lie over the whole app. Only its own top layer is over them. */
export const CallOverlay = (({ children, covers }) => {
  const [layer] = useState(makeLayer);
  useLayoutEffect(() => {
    let cameFrom: EventTarget | null = null;
    const onFocus = ({ relatedTarget }: FocusEvent) => {
      if (relatedTarget instanceof Node && !layer.contains(relatedTarget)) cameFrom = relatedTarget;
    };
    layer.addEventListener('focusin', onFocus);
    const leave = placeOverlay((ground) => {
      if (layer.parentElement === ground) return;
      const focused = layer.contains(document.activeElement) ? document.activeElement : null;
      const scrollBack = keepScrolled(layer);
      ground.append(layer);
      layer.showPopover();
      scrollBack();
      if (focused instanceof HTMLElement) focused.focus({ preventScroll: true });
    });
    return () => {
      leave();
      const hadFocus = layer.contains(document.activeElement);
      layer.removeEventListener('focusin', onFocus);
      layer.remove();
      if (hadFocus && cameFrom instanceof HTMLElement) cameFrom.focus({ preventScroll: true });
    };
  }, [layer]);
  useLayoutEffect(() => (covers ? coverDialogs(layer) : undefined), [covers, layer]);
  return createPortal(<View style={styles.layer}>{children}</View>, layer);
}) satisfies typeof phone;

function makeLayer(): HTMLElement {
  const layer = document.createElement('div');
  layer.popover = 'manual';
  layer.style.cssText = `
    position: fixed; inset: 0; width: 100%; height: 100%; margin: 0; padding: 0; border: 0; background: none;
    color: inherit; overflow: hidden; pointer-events: none;`;
  return layer;
}

const styles = StyleSheet.create({ layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' } });
