import type { ReactNode } from 'react';
import { Platform, StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { FullWindowOverlay } from 'react-native-screens';

interface CallOverlayProps {
  children: ReactNode;
  /** Nothing below can be seen. */
  covers?: boolean;
}

/** Lies over every screen for as long as a call is shown. Touches go through where nothing is drawn. */
export function CallOverlay({ children }: CallOverlayProps) {
  const layer = <GestureHandlerRootView style={styles.layer}>{children}</GestureHandlerRootView>;
  // Elsewhere the sheets are screens of the app, and what stands after them is drawn over them.
  return Platform.OS === 'ios' ? <FullWindowOverlay>{layer}</FullWindowOverlay> : layer;
}

const styles = StyleSheet.create({ layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' } });
