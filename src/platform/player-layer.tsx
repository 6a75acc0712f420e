import { StatusBar } from 'expo-status-bar';
import type { ReactNode } from 'react';
import { Modal, StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';

import { useLayerOpen } from './open-layers';
import { OVER_WINDOW } from './over-window';

interface Props {
  children?: ReactNode;
  /** It has slid up. */
  onShow: () => void;
  /** The phone's back gesture or button, and Escape. */
  onBack: () => void;
}

/** A black stage that slides up over the whole window, with gestures of its own. */
export function PlayerLayer({ children, onShow, onBack }: Props) {
  useLayerOpen(onBack);
  return (
    <Modal
      {...OVER_WINDOW}
      animationType="slide"
      presentationStyle="overFullScreen"
      onShow={onShow}
      onRequestClose={onBack}
    >
      <StatusBar style="light" />
      <GestureHandlerRootView style={styles.stage}>{children}</GestureHandlerRootView>
    </Modal>
  );
}

const styles = StyleSheet.create({ stage: { flex: 1, backgroundColor: '#000000' } });
