import type { ReactNode } from 'react';
import { Modal } from 'react-native';

export interface LayerProps {
  children?: ReactNode;
  /** The phone's back gesture or button, and Escape. */
  onBack: () => void;
}

/** Lies over the whole window as long as it is drawn. Only what it holds can be reached. */
export function Layer({ children, onBack }: LayerProps) {
  return (
    <Modal transparent animationType="none" statusBarTranslucent navigationBarTranslucent onRequestClose={onBack}>
      {children}
    </Modal>
  );
}
