/*
 * Maps the kind of an offer's action to what stands at the end of its card: nothing, a button, a
 * spinner, or a word for the plan's standing. Only the "move" kind can be pressed, so `onBuy`,
 * `busy` and `off` matter to that branch alone. The other kinds share a row with the capsule's
 * height, so a card keeps its shape when the action changes.
 */
import IconCheck from '@tabler/icons-react-native/IconCheck';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { Icon } from '@/foundation/icon';
import { useColors } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

import type { OfferAction } from '../plans/offers';
import { CAPSULE_HEIGHT, PlanCapsule, type CapsuleSize } from './plan-capsule';

interface OfferActionViewProps {
  action: OfferAction;
  busy: boolean;
  off: boolean;
  size?: CapsuleSize;
  inverted?: boolean;
  onBuy: () => void;
}

/** What a plan's card has at its end: a button, or where the person stands with the plan. */
export function OfferActionView({
  action,
  busy,
  off,
  size = 'slot',
  inverted = false,
  onBuy,
}: OfferActionViewProps) {
  const colors = useColors();
  const color = inverted ? colors.primaryForeground : colors.foregroundMuted;
  if (action.kind === 'none') return null;
  if (action.kind === 'move') {
    const { label, hint, primary } = action;
    // `label`, `hint` and `primary` come from the action, the rest from the card.
    return <PlanCapsule {...{ label, hint, primary, busy, off, size, inverted }} onPress={onBuy} />;
  }
  // In a block the mark drops its least width of 100 and stretches, as the capsule does at that
  // size.
  const row = [styles.mark, size === 'block' && styles.block];
  if (action.kind === 'waiting') {
    return (
      <View style={row}>
        <ActivityIndicator accessibilityLabel="Loading" size="small" color={color} />
      </View>
    );
  }
  // Any kind left over besides "current" is shown as "Scheduled". The current plan is read out as
  // one image with its own label, which spares the listener a bare "Current"; "Scheduled" is read
  // as plain text.
  const isCurrent = action.kind === 'current';
  return (
    <View accessible={isCurrent} role={isCurrent ? 'img' : undefined} aria-label={isCurrent ? 'Your current plan' : undefined} style={row}>
      {isCurrent && <Icon sf="checkmark" fallback={IconCheck} size={14} weight="semibold" color={color} />}
      <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={[styles.word, { color }]}>
        {isCurrent ? 'Current' : 'Scheduled'}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  mark: {
    height: CAPSULE_HEIGHT,
    minWidth: 100,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 5,
  },
  block: { minWidth: 0, alignSelf: 'stretch' },
  word: { ...typography.footnote, fontWeight: '600' },
});
