/*
 * Draws a bare glyph to press and lets a later glyph pop in. `icon.sf` steers this: as the key of
 * Popping, a new name mounts a new glyph, and useHasChanged keeps the very first one from popping.
 */
import { useState } from 'react';
import { Pressable } from 'react-native';
import Animated from 'react-native-reanimated';

import { Icon, type IconPair } from '@/foundation/icon';
import { usePress } from '@/foundation/press';
import type { Palette } from '@/foundation/theme/palettes';

import { Popping } from './popping';

/** The side of the box. */
export const ICON_BUTTON = 32;
export const ICON_GLYPH = 17;

interface IconButtonProps {
  icon: IconPair;
  /** Read out by assistive technology. */
  label: string;
  onPress: () => void;
  disabled?: boolean;
  /** Of the glyph. */
  size?: number;
  /**
   * The default ink turns to foregroundSoft while pressed; any other ink stays as it is.
   */
  ink?: keyof Palette;
  haptic?: boolean;
}

/** A bare glyph to press. Another glyph in its place pops in. */
export function IconButton({
  icon,
  label,
  onPress,
  disabled = false,
  size = ICON_GLYPH,
  ink = 'foregroundMuted',
  haptic = true,
}: IconButtonProps) {
  const { handlers, scaleStyle, tapped } = usePress({ scaleTo: 0.86, haptic });
  const hasChanged = useHasChanged(icon.sf);

  return (
    <Pressable
      {...handlers}
      role="button"
      aria-label={label}
      disabled={disabled}
      hitSlop={6}
      onPress={() => {
        tapped();
        onPress();
      }}
      style={[box, disabled && faded]}
    >
      {({ pressed }) => (
        <Popping key={icon.sf} pops={hasChanged}>
          <Animated.View style={scaleStyle}>
            <Icon {...icon} size={size} ink={pressed && ink === 'foregroundMuted' ? 'foregroundSoft' : ink} />
          </Animated.View>
        </Popping>
      )}
    </Pressable>
  );
}

/** Whether a value has ever been another than at first. */
function useHasChanged(value: string) {
  const [first] = useState(value);
  const [hasChanged, setHasChanged] = useState(false);
  // Set while rendering, so React draws again before it mounts the new glyph, which then has
  // `pops` true from its start. The check on `hasChanged` ends the loop. The answer stays true:
  // from copy to check and back to copy, both changes pop.
  if (!hasChanged && value !== first) setHasChanged(true);
  return hasChanged;
}

/**
 * With the hitSlop of 6 on each side, the 32 points of the box take touches over 44.
 */
const box = { width: ICON_BUTTON, height: ICON_BUTTON, alignItems: 'center', justifyContent: 'center' } as const;
const faded = { opacity: 0.35 };
