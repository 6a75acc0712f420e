import IconChevronRight from '@tabler/icons-react-native/IconChevronRight';
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { Icon } from '@/foundation/icon';
import { easeOut } from '@/foundation/motion';

import { CHEVRON, stepLine } from './step-line';

const TURN = { duration: 150, easing: easeOut };

interface DisclosureChevronProps {
  open: boolean;
  /** Points down from the start, without a turn. */
  initiallyOpen?: boolean;
}

/**
 * Points right beside a folded row and turns down when the row opens. Long lists hold many that never do, and those
 * carry no animation.
 */
export function DisclosureChevron({ open, initiallyOpen = false }: DisclosureChevronProps) {
  const [hasOpened, setHasOpened] = useState(open);
  if (open && !hasOpened) setHasOpened(true);
  return (
    <View style={stepLine.chevron}>
      {hasOpened ? <TurningChevron open={open} initiallyOpen={initiallyOpen} /> : <ChevronGlyph open={false} />}
    </View>
  );
}

function ChevronGlyph({ open }: { open: boolean }) {
  return (
    <Icon
      sf="chevron.right"
      fallback={IconChevronRight}
      size={CHEVRON}
      weight="semibold"
      ink={open ? 'foregroundSoft' : 'foregroundMuted'}
    />
  );
}

function TurningChevron({ open, initiallyOpen }: Required<DisclosureChevronProps>) {
  const turn = useSharedValue(initiallyOpen ? 1 : 0);
  useEffect(() => turn.set(withTiming(open ? 1 : 0, TURN)), [open, turn]);
  const turned = useAnimatedStyle(() => ({ transform: [{ rotate: `${90 * turn.get()}deg` }] }));
  return (
    <Animated.View style={turned}>
      <ChevronGlyph open={open} />
    </Animated.View>
  );
}
