import IconRosetteDiscountCheckFilled from '@tabler/icons-react-native/IconRosetteDiscountCheckFilled';

import { Icon } from '@/foundation/icon';

export const VerifiedSeal = ({ size = 13 }: { size?: number }) => (
  <Icon sf="checkmark.seal.fill" fallback={IconRosetteDiscountCheckFilled} size={size} ink="foregroundMuted" />
);
