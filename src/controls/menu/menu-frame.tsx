import { useEffect, type ReactNode } from 'react';
import { Pressable, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { duration, spring } from '@/foundation/motion';
import { createThemedStyles, SolidGroundContext } from '@/foundation/theme/theme';
import { radius, spacing } from '@/foundation/theme/tokens';
import { Layer } from '@/platform/layer';

import { Fading } from '../fading';
import { FitHeight } from '../fit-height';

/** A longer list scrolls. */
const MOST_OF_WINDOW = 0.6;
const SCRIM_FADE = { duration: duration.fast };

interface MenuFrameProps {
  /** Stays above the rows. */
  head?: ReactNode;
  children?: ReactNode;
  /** A press beside the menu. */
  onClose: () => void;
  /** The system's back request, if it does not close the menu. */
  onBack?: () => void;
}

/** A panel for rows that rises from the foot of a dimmed screen, and is gone as soon as it is no longer drawn. */
export function MenuFrame({ head, children, onClose, onBack = onClose }: MenuFrameProps) {
  const styles = useStyles();
  const insets = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  const rising = useRising();

  return (
    <Layer onBack={onBack}>
      <Fading to={1} timing={SCRIM_FADE} style={styles.scrim}>
        <Pressable role="button" aria-label="Close" tabIndex={-1} onPress={onClose} style={styles.fill} />
      </Fading>
      <Animated.View pointerEvents="box-none" style={[styles.dock, { paddingBottom: spacing.sm + insets.bottom }, rising]}>
        <View style={styles.panel}>
          <SolidGroundContext value={true}>
            <FitHeight hold="top">
              {head}
              <ScrollView bounces={false} keyboardShouldPersistTaps="handled" style={{ maxHeight: MOST_OF_WINDOW * height }}>
                {children}
              </ScrollView>
            </FitHeight>
          </SolidGroundContext>
        </View>
      </Animated.View>
    </Layer>
  );
}

/** Brings a view up from below the screen. */
function useRising() {
  const below = useSharedValue(1);
  useEffect(() => below.set(withSpring(0, spring.settle)), [below]);
  return useAnimatedStyle(() => ({ transform: [{ translateY: `${100 * below.get()}%` }] }));
}

const useStyles = createThemedStyles((colors) => ({
  scrim: { ...StyleSheet.absoluteFill, backgroundColor: colors.scrim },
  fill: { flex: 1 },
  dock: {
    position: 'absolute',
    bottom: 0,
    left: 0,
    right: 0,
    paddingHorizontal: spacing.sm,
    alignItems: 'center',
  },
  panel: {
    width: '100%',
    // In a wide window the rows stay together.
    maxWidth: 560,
    paddingVertical: 8,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
    borderRadius: radius.panel,
    borderCurve: 'continuous',
    backgroundColor: colors.sheet,
    overflow: 'hidden',
  },
}));
