import { memo, type ReactNode } from 'react';
import { StyleSheet, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';

import { ReachableView } from '@/platform/reachable-view';

import { usePanelFaceStyle, usePanelPlaceStyle, useRowsFaceStyle, type MenuMotion } from './use-menu-motion';

/** The sides of the menu's card: its rows, and the panels that it turns into. */

interface FaceProps {
  motion: MenuMotion;
  isReachable: boolean;
  children?: ReactNode;
}

export function RowsFace({ motion, isReachable, style, children }: FaceProps & { style: ViewStyle }) {
  const face = useRowsFaceStyle(motion);
  return (
    <ReachableView isReachable={isReachable} style={StyleSheet.absoluteFill}>
      <Animated.View pointerEvents="box-none" style={[styles.face, style, face]}>{children}</Animated.View>
    </ReachableView>
  );
}

interface PanelFaceProps extends FaceProps {
  /** What the panel shows stays as it is. */
  held?: boolean;
}

export function PanelFace({ motion, isReachable, held = false, children }: PanelFaceProps) {
  const place = usePanelPlaceStyle(motion);
  const face = usePanelFaceStyle(motion);
  return (
    <ReachableView isReachable={isReachable} style={StyleSheet.absoluteFill}>
      <Animated.View pointerEvents="box-none" style={[styles.face, place, face]}>
        <Held held={held}>{children}</Held>
      </Animated.View>
    </ReachableView>
  );
}

/** Passes over what it is given while it is held. */
const Held = memo(
  function Held({ children }: { held: boolean; children: ReactNode }) {
    return children;
  },
  (_, { held }) => held,
);

const styles = StyleSheet.create({ face: { position: 'absolute' } });
