/*
 * Shows two offers as one card, with a toggle when both sizes exist. The person's choice and the
 * suggested size decide which offer is shown, and from there the price, the usage line and the
 * action all come from that one offer. The choice lives only in this card: switching sizes buys
 * nothing until the action is pressed.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';

import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { radius, spacing, typography } from '@/foundation/theme/tokens';
import { SegmentToggle } from '@/kit/segment-toggle';

import { usageLineOf, type VelmarPair, type VelmarSize } from '../plans/lineup';
import type { Offer } from '../plans/offers';
import { PlanBadge } from '../plans/plan-badge';
import { OfferActionView } from './offer-action-view';
import { PlanPrice } from './plan-price';

interface VelmarCardProps {
  velmar: VelmarPair;
  /** The size that is shown until the person has chosen. */
  initial: VelmarSize;
  /**
   * Compared with the size on show. While "velmar" is being bought, switching to Max shows that
   * button off, not busy.
   */
  busyId: string | null;
  onBuy: (offer: Offer) => void;
}

/**
 * The values must equal the offers' ids, because the toggle's `value` is `offer.id` and `isMax`
 * looks for "velmar_max".
 */
const SIZES = [
  { value: 'velmar', label: 'Velmar' },
  { value: 'velmar_max', label: 'Max' },
];

const SCALE = { maxFontSizeMultiplier: 1.2 };

/** The top tier, which comes in two sizes. */
export function VelmarCard({ velmar: { standard, max }, initial, busyId, onBuy }: VelmarCardProps) {
  const styles = useStyles();
  const colors = useColors();
  // Null means not chosen yet. It isn't seeded with `initial`, so a later change of `initial`
  // still moves the card until the person picks a size; after that the choice holds.
  const [chosen, setChosen] = useState<string | null>(null);
  const hasBoth = standard !== null && max !== null;
  // With both sizes, no choice and an `initial` of "velmar_max", this is true. With one size the
  // choice is ignored: only `max` gives true, only `standard` gives false, so a stale choice can't
  // point at a missing offer.
  const isMax = hasBoth ? (chosen ?? initial) === 'velmar_max' : max !== null;
  const offer = isMax ? max : standard;
  // Reached when neither size is offered. It has to stay below the hooks, which must run on every
  // render.
  if (!offer) return null;
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <View style={styles.name}>
          <PlanBadge planId="velmar" height={15} decorative />
          {isMax && (
            <Text {...SCALE} style={styles.max}>
              Max
            </Text>
          )}
        </View>
        {hasBoth && (
          <View style={styles.sizes}>
            <SegmentToggle
              value={offer.id}
              onChange={setChosen}
              options={SIZES}
              accessibilityLabel="Velmar size"
            />
          </View>
        )}
      </View>
      <View style={styles.body}>
        <Text numberOfLines={1} {...SCALE} style={styles.line}>
          {usageLineOf(offer)} · {offer.storageLabel}
        </Text>
        <View style={styles.end}>
          <PlanPrice offer={offer} fontSize={23} color={colors.foreground} mutedColor={colors.foregroundMuted} />
          <OfferActionView
            action={offer.action}
            busy={busyId === offer.id}
            off={busyId !== null && busyId !== offer.id}
            onBuy={() => onBuy(offer)}
          />
        </View>
      </View>
    </View>
  );
}

/**
 * `minHeight` keeps the head from collapsing when there is no toggle. In a narrow card `end` wraps
 * below the usage line, and since it grows, price and button stay at the right edge on either
 * line.
 */
const useStyles = createThemedStyles((colors) => ({
  card: {
    gap: spacing.md,
    padding: 14,
    borderRadius: radius.panel,
    borderCurve: 'continuous',
    backgroundColor: colors.sheetCard,
  },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 30 },
  name: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  max: { ...typography.footnote, fontWeight: '600', color: colors.foregroundSoft },
  sizes: { width: 148 },
  body: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.md, rowGap: spacing.sm },
  line: { ...typography.caption, flexShrink: 1, color: colors.foregroundMuted, fontVariant: ['tabular-nums'] },
  end: { flexGrow: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: spacing.md },
}));
