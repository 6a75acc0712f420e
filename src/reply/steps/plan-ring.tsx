import IconCircleCheckFilled from '@tabler/icons-react-native/IconCircleCheckFilled';
import IconPlayerStopFilled from '@tabler/icons-react-native/IconPlayerStopFilled';

import type { PlanView } from '@/code/step-words/plan-view';
import { ProgressRing } from '@/controls/progress-ring';
import { Icon } from '@/foundation/icon';
import { useColors } from '@/foundation/theme/theme';

interface Props {
  view: PlanView;
  size: number;
  ink: 'foregroundSoft' | 'foregroundMuted';
}

/** How far a plan has come. A full ring would look like an empty circle, so that a plan that is through has a tick. */
export function PlanRing({ view: { outcome, done, current, total }, size, ink }: Props) {
  const colors = useColors();
  if (outcome === 'stopped') return <Icon sf="stop.circle.fill" fallback={IconPlayerStopFilled} size={size} ink="foregroundMuted" />;
  if (current >= total || outcome === 'finished') {
    return <Icon sf="checkmark.circle.fill" fallback={IconCircleCheckFilled} size={size} ink={ink} />;
  }
  return <ProgressRing progress={done / total} size={size} stroke={2} color={colors[ink]} track={colors.hairline} />;
}
