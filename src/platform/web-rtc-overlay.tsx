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
export function CallOverlay({ children, covers = false }: CallOverlayProps) {
  const layer = <GestureHandlerRootView style={styles.layer}>{children}</GestureHandlerRootView>;
  // Elsewhere the sheets are screens of the app, and what stands after them is drawn over them.
  if (Platform.OS !== 'ios') return layer;
  // Else VoiceOver would reach nothing beside it.
  return <FullWindowOverlay unstable_accessibilityContainerViewIsModal={covers}>{layer}</FullWindowOverlay>;
}

const styles = StyleSheet.create({ layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' } });
