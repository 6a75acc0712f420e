import { NativePlanBadge } from '@/billing/plans/native-plan-badge';
import type { Offer } from '@/billing/plans/offers';
import { useNarrowWindow } from '@/foundation/low-window';
import { useColors } from '@/foundation/theme/theme';
import { Button } from '@/kit/button';
import { Image } from '@/kit/image';
import {
  accessibilityLabel,
  background,
  buttonStyle,
  disabled,
  fixedSize,
  font,
  foregroundStyle,
  frame,
  lineLimit,
  minimumScaleFactor,
  monospacedDigit,
  opacity,
  padding,
  shapes,
  tint,
} from '@/kit/modifiers';
import { ProgressView } from '@/kit/progress-view';
import { QUIET } from '@/kit/rows/bare-row';
import { HStack, Spacer, VStack, ZStack } from '@/kit/stacks';
import { Text } from '@/kit/text';

interface PlanRowProps {
  offer: Offer;
  /** The plan that the person is moving to now. */
  busyId: string | null;
  onBuy: (offer: Offer) => void;
}

/** Shrinks rather than lose its end: the two sizes of the top tier differ in nothing else. */
const NAME = [font({ textStyle: 'body', weight: 'medium' }), lineLimit(1), minimumScaleFactor(0.75)];
const DIGITS = [font({ textStyle: 'subheadline' }), QUIET, monospacedDigit()];
/** On a narrow phone they take several lines. */
const FACTS = [...DIGITS, lineLimit(3)];
const STATE = [...DIGITS, lineLimit(1), fixedSize()];

export function PlanRow({ offer, busyId, onBuy }: PlanRowProps) {
  const words = (
    <VStack alignment="leading" spacing={3} modifiers={[padding({ vertical: 4 })]}>
      <HStack>
        <Text modifiers={NAME}>{offer.name}</Text>
        <NativePlanBadge planId={offer.id} height={13} />
      </HStack>
      <Text modifiers={FACTS}>{[offer.priceLabel, offer.usageLabel, offer.storageLabel].join(' · ')}</Text>
    </VStack>
  );
  const control = <PlanControl offer={offer} busyId={busyId} onBuy={onBuy} />;
  if (useNarrowWindow()) {
    return (
      <VStack alignment="leading" spacing={0}>
        {words}
        {control}
      </VStack>
    );
  }
  return (
    <HStack spacing={12}>
      {words}
      <Spacer />
      {control}
    </HStack>
  );
}

function PlanControl({ offer, busyId, onBuy }: PlanRowProps) {
  const { action } = offer;
  switch (action.kind) {
    case 'current':
      return (
        <HStack spacing={6} modifiers={[fixedSize()]}>
          <Image systemName="checkmark" size={13} modifiers={[QUIET]} />
          <Text modifiers={STATE}>Current</Text>
        </HStack>
      );
    case 'scheduled':
      return <Text modifiers={STATE}>Scheduled</Text>;
    case 'move': {
      const busy = busyId === offer.id;
      return <PlanButton {...action} busy={busy} off={busyId !== null && !busy} onPress={() => onBuy(offer)} />;
    }
    default:
      return null;
  }
}

interface PlanButtonProps {
  label: string;
  hint: string;
  primary: boolean;
  busy: boolean;
  off: boolean;
  onPress: () => void;
}

const WIDTH = 96;
const LABEL = [
  font({ textStyle: 'subheadline', weight: 'semibold' }),
  lineLimit(1),
  minimumScaleFactor(0.75),
  padding({ horizontal: 8 }),
];

function PlanButton({ label, hint, primary, busy, off, onPress }: PlanButtonProps) {
  const colors = useColors();
  const ink = primary ? colors.primaryForeground : colors.foreground;
  return (
    <Button
      onPress={() => {
        if (!busy) onPress();
      }}
      modifiers={[buttonStyle('plain'), accessibilityLabel(hint), disabled(off)]}
    >
      <ZStack
        modifiers={[
          frame({ width: WIDTH, height: 30 }),
          background(primary ? colors.primary : colors.secondary, shapes.capsule()),
          frame({ width: WIDTH, height: 44 }),
        ]}
      >
        <Text modifiers={[...LABEL, foregroundStyle(ink), busy && opacity(0)]}>{label}</Text>
        {busy && <ProgressView modifiers={[tint(ink)]} />}
      </ZStack>
    </Button>
  );
}
