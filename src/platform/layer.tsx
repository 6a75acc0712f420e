import type { ReactNode } from 'react';
import { Modal } from 'react-native';

import { useLayerOpen } from './open-layers';
import { OVER_WINDOW } from './over-window';

interface LayerProps {
  children?: ReactNode;
  /** The phone's back gesture or button, and Escape. */
  onBack: () => void;
  /** It is in front. Only now can a field in it have the keyboard. */
  onShow?: () => void;
}

/** Lies over the whole window as long as it is drawn. Only what it holds can be reached. */
export function Layer({ children, onBack, onShow }: LayerProps) {
  useLayerOpen(onBack);
  return (
    <Modal
      {...OVER_WINDOW}
      transparent
      animationType="none"
      onRequestClose={onBack}
      onShow={onShow}
    >
      {children}
    </Modal>
  );
}

/**
 * Does what was chosen in a layer, once that is gone. On an iPhone, a share sheet or another layer that opened sooner would
 * lie on top of it and be closed in its place. The layer would then stay, unseen, and take every touch.
 */
export const afterLayer = (act: () => void): void => {
  requestAnimationFrame(() => requestAnimationFrame(() => act()));
};
