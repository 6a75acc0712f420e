/*
 * Stacks the open menu in a layer over the keyboard: first a backdrop that closes it, then the
 * glass card, then the controls. Everything that moves is styled by the `motion` in `menu`, so
 * nothing here decides when or how far. Whether the layer can be reached follows `open`, while its
 * contents are keyed by `round`.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { GlassPane } from '@/controls/glass-pane';
import { glassTintOf, useTheme } from '@/foundation/theme/theme';
import type { LayerHost } from '@/platform/over-keyboard';
import { ReachableView } from '@/platform/reachable-view';
import { clipped } from '@/platform/styles';

import { LayerPressable } from './layer-pressable';
import { OverKeyboardLayer } from './over-keyboard-layer';
import { useBackdropStyle, type MenuMotion } from './use-menu-motion';
import type { MenuState } from './use-menu-state';

interface LayerProps {
  open: boolean;
  /**
   * Called by a touch on the backdrop and by the accessibility escape. The layer's back action
   * goes to `menu.back` instead.
   */
  onClose: () => void;
  menu: Pick<MenuState, 'motion' | 'round' | 'windowSize' | 'handleLayout' | 'back'>;
  host: LayerHost;
  /** They float over the card. */
  controls: ReactNode;
  children: ReactNode;
}

/** Holds the menu's card over everything else. A touch beside it closes the menu. */
export function MenuLayer({ open, onClose, menu, host, controls, children }: LayerProps) {
  const { motion, round, windowSize, handleLayout, back } = menu;
  const backdrop = useBackdropStyle(motion);
  // The key changes with each opening, so the contents are mounted afresh and `onLayout` reports
  // again, even if the size is the same as before. The content view covers the backdrop but takes
  // no touches itself, so those beside the card and the controls fall through to the closing
  // pressable.
  return (
    <OverKeyboardLayer host={host} isOpen={open} onBack={back}>
      <ReachableView key={round} isReachable={open} onLayout={handleLayout} style={StyleSheet.absoluteFill}>
        <Animated.View style={[styles.backdrop, backdrop]}>
          <LayerPressable role="button" aria-label="Close menu" tabIndex={-1} onPress={onClose} style={styles.fill} />
        </Animated.View>
        <View accessibilityViewIsModal onAccessibilityEscape={onClose} style={styles.content}>
          <MenuCard motion={motion} window={windowSize}>
            {children}
          </MenuCard>
          {controls}
        </View>
      </ReachableView>
    </OverKeyboardLayer>
  );
}

interface CardProps {
  motion: MenuMotion;
  /**
   * The stage has this size rather than the card's, so children can be placed by window
   * coordinates while the clip above them changes shape.
   */
  window: { width: number; height: number };
  children: ReactNode;
}

/** A window of glass that moves over a stage. What stands on the stage keeps its place on the screen. */
function MenuCard({ motion, window, children }: CardProps) {
  const theme = useTheme();
  // Glass and clip are siblings with a style each, so a change to how the card moves has to reach
  // both.
  const { glassStyle, clipStyle, stageStyle, radius, footRadius } = motion;
  return (
    <>
      <GlassPane radius={radius} footRadius={footRadius} tint={glassTintOf(theme)} style={glassStyle} />
      <Animated.View style={[styles.clip, clipStyle]}>
        <Animated.View style={[styles.stage, window, stageStyle]}>{children}</Animated.View>
      </Animated.View>
    </>
  );
}

/**
 * The backdrop is given no bottom here: how far down it reaches is left to its animated style.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  backdrop: { position: 'absolute', top: 0, left: 0, right: 0 },
  content: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  clip: { ...clipped, position: 'absolute', borderCurve: 'continuous' },
  stage: { position: 'absolute', top: 0, left: 0 },
});
