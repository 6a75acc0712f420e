import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { PressableScale } from '@/controls/pressable-scale';
import { useColors } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { FittingText } from '@/platform/fitting-text';

export type CapsuleSize = 'slot' | 'block';

interface PlanCapsuleProps {
  label: string;
  /** Read out in place of the label. */
  hint: string;
  primary: boolean;
  busy?: boolean;
  /** Something else is under way. */
  off?: boolean;
  /** "block" is as wide as what holds it. */
  size?: CapsuleSize;
  /** Stands on the accent's colour. */
  inverted?: boolean;
  onPress: () => void;
}

/** The button that moves the person to a plan. */
export function PlanCapsule({
  label,
  hint,
  primary,
  busy = false,
  off = false,
  size = 'slot',
  inverted = false,
  onPress,
}: PlanCapsuleProps) {
  const colors = useColors();
  const fill = inverted ? colors.primaryForeground : primary ? colors.primary : colors.secondary;
  const ink = inverted ? colors.primary : primary ? colors.primaryForeground : colors.foreground;
  return (
    <PressableScale
      haptic={false}
      accessibilityLabel={hint}
      disabled={busy || off}
      onPress={onPress}
      style={[styles.capsule, styles[size], { backgroundColor: fill }, off && styles.off]}
    >
      {/* The label keeps its room under the spinner. */}
      <FittingText
        least={0.8}
        maxFontSizeMultiplier={1.2}
        style={[styles.label, size === 'block' && styles.blockLabel, { color: busy ? 'transparent' : ink }]}
      >
        {label}
      </FittingText>
      {busy && (
        <View style={styles.spinner}>
          <ActivityIndicator aria-hidden size="small" color={ink} />
        </View>
      )}
    </PressableScale>
  );
}

export const CAPSULE_HEIGHT = 34;

const styles = StyleSheet.create({
  capsule: { height: CAPSULE_HEIGHT, borderRadius: CAPSULE_HEIGHT / 2, alignItems: 'center', justifyContent: 'center' },
  slot: { width: 116, paddingHorizontal: 14 },
  block: { alignSelf: 'stretch', paddingHorizontal: 4 },
  off: { opacity: 0.5 },
  label: { ...typography.label, fontWeight: '600' },
  blockLabel: { fontSize: 14 },
  spinner: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});
