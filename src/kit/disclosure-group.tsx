/*
 * Draws a pressable header row and, while open, the children below it. Whether it is open comes
 * from the caller if given, otherwise from local state, and a press reports the opposite of what
 * is shown. The slot around it decides how header and children are boxed, and the chevron turns to
 * follow the state.
 */
import IconChevronDown from '@tabler/icons-react-native/IconChevronDown';
import { useEffect, useState, type ReactNode } from 'react';
import { View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { Icon } from '@/foundation/icon';
import { duration } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';

import { LabelText } from './label-text';
import { SlotProvider, useSlot } from './place';
import { RowChrome, SectionCard } from './row';

interface DisclosureGroupProps {
  label: string;
  children?: ReactNode;
  /** Given by callers that decide it themselves. */
  isExpanded?: boolean;
  onIsExpandedChange?: (isExpanded: boolean) => void;
}

/** A row that shows and hides the rows below it. */
export function DisclosureGroup({ label, children, isExpanded, onIsExpandedChange }: DisclosureGroupProps) {
  const slot = useSlot();
  const [isOpen, setIsOpen] = useState(false);
  // A given false counts as a decision and keeps the group closed; only a missing value falls back
  // to local state.
  const shown = isExpanded ?? isOpen;
  const header = (
    <RowChrome
      label={label}
      state={{ 'aria-expanded': shown }}
      onPress={() => {
        // The new value is taken from what is shown, not from local state, which can differ while
        // the caller decides. With isExpanded true and local state false, a press must ask for
        // false.
        setIsOpen(!shown);
        onIsExpandedChange?.(!shown);
      }}
      trailing={<Chevron isDown={shown} />}
    >
      <LabelText label={label} />
    </RowChrome>
  );
  const rows = (
    <>
      {header}
      {shown && children}
    </>
  );
  // A section gets bare rows, and a form gets one card around header and children. Elsewhere only
  // the header has a card, and the children follow under the slot "none".
  if (slot === 'section') return rows;
  if (slot === 'form') return <SectionCard>{rows}</SectionCard>;
  return (
    <View style={wide}>
      <SectionCard>{header}</SectionCard>
      {shown && <SlotProvider slot="none">{children}</SlotProvider>}
    </View>
  );
}

const wide = { alignSelf: 'stretch' } as const;

DisclosureGroup.Label = function DisclosureLabel({ children }: { children?: ReactNode }) {
  return children;
};

function Chevron({ isDown }: { isDown: boolean }) {
  const isReduced = useReducedMotion();
  // At -90 degrees the downward chevron points right, which marks a closed group.
  const target = isDown ? 0 : -90;
  // Starts at the target, so the first drawing has no turn; later changes go through the effect,
  // which jumps when motion is reduced.
  const angle = useSharedValue(target);
  useEffect(() => angle.set(isReduced ? target : withTiming(target, { duration: duration.fast })), [angle, isReduced, target]);
  const turned = useAnimatedStyle(() => ({ transform: [{ rotate: `${angle.get()}deg` }] }));
  return (
    <Animated.View style={turned}>
      <Icon sf="chevron.down" fallback={IconChevronDown} size={18} ink="foregroundMuted" />
    </Animated.View>
  );
}
