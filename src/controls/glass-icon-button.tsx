import { Icon, type IconPair } from '@/foundation/icon';
import { size as sizes } from '@/foundation/theme/tokens';

import { GlassCircleButton } from './glass-circle-button';

interface GlassIconButtonProps extends IconPair {
  /** Read out by assistive technology. */
  label: string;
  onPress: () => void;
  /** The diameter. */
  size?: number;
}

/** A round button of glass with a glyph, for screens without a header. */
export function GlassIconButton({ sf, fallback, label, onPress, size = sizes.barButton }: GlassIconButtonProps) {
  return (
    <GlassCircleButton label={label} size={size} haptic={false} onPress={onPress}>
      <Icon sf={sf} fallback={fallback} size={Math.round(size * 0.45)} weight="semibold" ink="foreground" />
    </GlassCircleButton>
  );
}
