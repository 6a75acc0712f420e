import type { ReactNode } from 'react';
import { Modal, Platform, StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { useLayerOpen } from './open-layers';
import { OVER_WINDOW } from './over-window';

interface FullPageProps {
  children?: ReactNode;
  /** The phone's back gesture or button, and Escape. */
  onBack: () => void;
  /** It has slid up. */
  onShow: () => void;
}

/** A page that slides up over the whole window, and is there as long as it is drawn. What opens over it is its child. */
export function FullPage({ children, onBack, onShow }: FullPageProps) {
  useLayerOpen(onBack);
  return (
    <Modal
      {...OVER_WINDOW}
      animationType="slide"
      presentationStyle="fullScreen"
      onRequestClose={onBack}
      onShow={onShow}
    >
      <GestureHandlerRootView style={styles.fill}>
        <SafeAreaProvider>{children}</SafeAreaProvider>
      </GestureHandlerRootView>
    </Modal>
  );
}

/** An iPhone's page has slid down by then. */
const SLIDE_MS = 500;

/** Does what closes the screen beneath. On an iPhone that can't go as long as a page lies over it. */
export function afterFullPage(act: () => void): void {
  if (Platform.OS === 'ios') setTimeout(act, SLIDE_MS);
  else act();
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
