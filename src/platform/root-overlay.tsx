import { useLayoutEffect, useSyncExternalStore, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

let content: ReactNode = null;
const listeners = new Set<() => void>();

function show(next: ReactNode) {
  content = next;
  for (const listener of listeners) listener();
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

const shown = () => content;

/** Draws its content over all screens of the app, and below the keyboard. There is one at a time. */
export function RootOverlay({ children }: { children: ReactNode }) {
  useLayoutEffect(() => show(children), [children]);
  useLayoutEffect(() => () => show(null), []);
  return null;
}

/** Where that is drawn. It stands after the app's screens. */
export function RootOverlayHost() {
  const overlay = useSyncExternalStore(subscribe, shown, shown);
  return overlay ? <View style={styles.host}>{overlay}</View> : null;
}

const styles = StyleSheet.create({ host: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' } });
