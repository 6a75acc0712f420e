/*
 * Draws one plan as an upright card: badge, price, usage and storage, then the action at the foot.
 * `featured` swaps the whole set of colours at once, and the same inks are handed down to the
 * price and the lines so that they stay readable on the accent. The card keeps no state; whether
 * its button is busy or off follows from comparing `busyId` with its own offer.
 */
import { StyleSheet, View } from 'react-native';

import { withAlpha } from '@/foundation/theme/palettes';
import { useColors } from '@/foundation/theme/theme';
import { radius, spacing, typography } from '@/foundation/theme/tokens';
import { FittingText } from '@/platform/fitting-text';

import { usageLineOf } from '../plans/lineup';
import type { Offer } from '../plans/offers';
import { PlanBadge } from '../plans/plan-badge';
import { OfferActionView } from './offer-action-view';
import { PlanPrice } from './plan-price';

interface MainPlanCardProps {
  offer: Offer;
  /** Put forward: the card takes the accent's colour. */
  featured: boolean;
  /**
   * Id of the offer being bought, or null when none is. The card with that id shows itself busy,
   * while the others turn their buttons off.
   */
  busyId: string | null;
  onBuy: (offer: Offer) => void;
}

export function MainPlanCard({ offer, featured, busyId, onBuy }: MainPlanCardProps) {
  const colors = useColors();
  const ink = featured ? colors.primaryForeground : colors.foreground;
  // There is no muted ink for the accent, so the full one is thinned to 72 percent.
  const softInk = featured ? withAlpha(colors.primaryForeground, 0.72) : colors.foregroundMuted;
  // One set of props for both lines, so usage and storage keep the same limits and the same ink.
  const line = { least: 0.75, maxFontSizeMultiplier: 1.2, style: [typography.caption, { color: softInk }] };
  return (
    <View style={[styles.card, { backgroundColor: featured ? colors.primary : colors.sheetCard }]}>
      <PlanBadge planId={offer.id} height={13} color={featured ? colors.primaryForeground : undefined} />
      <PlanPrice offer={offer} fontSize={30} color={ink} mutedColor={softInk} />
      <View style={styles.lines}>
        <FittingText {...line}>{usageLineOf(offer)}</FittingText>
        <FittingText {...line}>{offer.storageLabel}</FittingText>
      </View>
      <View style={styles.foot}>
        <OfferActionView
          action={offer.action}
          busy={busyId === offer.id}
          off={busyId !== null && busyId !== offer.id}
          size="block"
          inverted={featured}
          onBuy={() => onBuy(offer)}
        />
      </View>
    </View>
  );
}

/**
 * `foot` takes the height left over and sets its content at the bottom, so cards stretched to one
 * height have their buttons level even when the text above differs.
 */
const styles = StyleSheet.create({
  card: {
    flex: 1,
    minWidth: 0,
    gap: spacing.sm,
    paddingHorizontal: spacing.sm,
    paddingTop: 14,
    paddingBottom: spacing.sm,
    borderRadius: radius.panel,
    borderCurve: 'continuous',
  },
  lines: { gap: 1 },
  foot: { flexGrow: 1, justifyContent: 'flex-end', marginTop: spacing.xs },
});
