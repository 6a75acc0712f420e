import type { ReactNode } from 'react';
import { Pressable, StyleSheet } from 'react-native';

import type { IconPair } from '@/foundation/icon';
import { Icon } from '@/foundation/icon';
import { useColors } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';
import { menuRequest } from '@/platform/menu-request';

import { DISABLED_OPACITY, isHeld, ripple } from './press-look';

const BAR_CONTROL = 44;

interface BarControlProps {
  label?: string;
  glyph?: IconPair;
  color: string;
  disabled?: boolean;
  onPress?: () => void;
  onLongPress?: () => void;
  /** Drawn where there is no glyph. */
  children?: ReactNode;
}

/** A button in the bar of a page. */
export function BarControl({ label, glyph, color, disabled = false, onPress, onLongPress, children }: BarControlProps) {
  const { hover } = useColors();
  return (
    <Pressable
      {...ripple(hover, BAR_CONTROL / 2)}
      {...(onLongPress && menuRequest(onLongPress))}
      role="button"
      aria-label={label}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={(state) => [
        styles.control,
        glyph ? styles.round : styles.wordy,
        isHeld(state) && { backgroundColor: hover },
        disabled && { opacity: DISABLED_OPACITY },
      ]}
    >
      {glyph ? <Icon {...glyph} size={24} color={color} /> : children}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  control: { minHeight: BAR_CONTROL, alignItems: 'center', justifyContent: 'center', borderRadius: BAR_CONTROL / 2 },
  round: { width: BAR_CONTROL, height: BAR_CONTROL },
  wordy: { paddingHorizontal: spacing.md },
});
