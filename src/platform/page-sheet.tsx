import type { ReactNode } from 'react';
import { Modal, Platform, StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { useLayerOpen } from './open-layers';
import { OVER_WINDOW } from './over-window';
import { SheetBackContext, useSheetBacks } from './sheet-back';

export interface PageSheetProps {
  children?: ReactNode;
  visible: boolean;
  /** The person asks to close it: by a swipe down, the back gesture or button, or Escape. */
  onClose: () => void;
  /** Whether a swipe down closes it. */
  swipes?: boolean;
  /** It has slid up. */
  onShow?: () => void;
}

/** A page that slides up over the screen and can be swiped down. */
export function PageSheet({ children, visible, onClose, swipes = true, onShow }: PageSheetProps) {
  const { open, back } = useSheetBacks(onClose);
  useLayerOpen(onClose, visible);
  return (
    <Modal
      {...OVER_WINDOW}
      visible={visible}
      animationType="slide"
      presentationStyle="pageSheet"
      allowSwipeDismissal={swipes}
      // An iPhone asks when the sheet has been swiped away.
      onRequestClose={Platform.OS === 'android' ? back : onClose}
      onShow={onShow}
    >
      {/* The sheet is a window of its own, with its own gestures and its own safe edges. */}
      <GestureHandlerRootView style={styles.fill}>
        <SafeAreaProvider>
          <SheetBackContext value={open}>{children}</SheetBackContext>
        </SafeAreaProvider>
      </GestureHandlerRootView>
    </Modal>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
