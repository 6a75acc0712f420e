import { StatusBar } from 'expo-status-bar';
import type { ReactNode } from 'react';
import { Modal, StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';

import { useLayerOpen } from './open-layers';
import { OVER_WINDOW } from './over-window';

interface Props {
  children?: ReactNode;
  /** The layer can be seen. */
  onShow: () => void;
  /** The phone's back gesture or button, and Escape. */
  onBack: () => void;
  /** An arrow key asks for the next picture, or the one before. The function must stay the same. */
  onTurn: (by: 1 | -1) => void;
}

/** A dark stage over the whole window, as long as it is drawn, with gestures of its own. */
export function PictureLayer({ children, onShow, onBack }: Props) {
  useLayerOpen(onBack);
  return (
    <Modal
      {...OVER_WINDOW}
      transparent
      animationType="none"
      onShow={onShow}
      onRequestClose={onBack}
    >
      <StatusBar style="light" />
      <GestureHandlerRootView style={styles.fill}>{children}</GestureHandlerRootView>
    </Modal>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
