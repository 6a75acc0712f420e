import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { useCallCovers } from '@/app-state/voice-call';
import { ReachableView } from '@/platform/reachable-view';

/** Holds the app's screens. Neither keys nor a screen reader get to them while a call covers them. */
export function BelowCall({ children }: { children: ReactNode }) {
  const isCovered = useCallCovers();
  return (
    <ReachableView isReachable={!isCovered} style={styles.screens}>
      {children}
    </ReachableView>
  );
}

const styles = StyleSheet.create({ screens: { flex: 1 } });
